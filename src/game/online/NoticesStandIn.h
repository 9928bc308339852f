#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "game/foundation/MonoSingleton.h"
#include "game/services/LocalNotification.h"
#include "game/services/PushService.h"

namespace game {

// In place of the device's notifications, and of a service that sends more: a list beside the saves says what
// the player would have been told, and which topics the device subscribes to.
class NoticesStandIn final : public MonoSingleton<NoticesStandIn>,
                             public LocalNotification,
                             public PushService {
  public:
    DESCRIBE(NoticesStandIn, MonoSingleton<NoticesStandIn>)

    struct Entry {
        int id = 0;
        std::int64_t due = 0;  // Unix seconds
        std::string message;
        bool isCancelled = false;
        DESCRIBE(Entry, engine::NoBase, id, due, message, isCancelled)
    };
    struct Kept {
        std::vector<Entry> notices;       // the oldest first
        std::vector<std::string> topics;  // subscribed to
        DESCRIBE(Kept, engine::NoBase, notices, topics)
    };

    const Kept& All() const { return mKept; }
    const std::string& Language() const { return mLanguage; }
    std::string Describe() const;  // a line each

    int SendNotification(const Notice& notice) override;
    void CancelNotification(int id) override;
    void SetApplicationLanguage(std::string_view language) override { mLanguage = language; }
    void Subscribe(std::string_view topic) override;
    void Unsubscribe(std::string_view topic) override;
    void ListenToToken(engine::Function<void(std::string)> onToken) override;

  protected:
    void OnCreated() override;

  private:
    void Keep() const;

    Kept mKept;
    std::string mLanguage;  // in which the device would name the game's notifications
};

}  // namespace game
