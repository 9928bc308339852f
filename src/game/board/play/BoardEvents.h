#pragma once

#include <algorithm>
#include <cstddef>
#include <memory>
#include <typeinfo>
#include <vector>

#include "engine/core/Math.h"

namespace game {

class Level;

class BoardEventBase {
  public:
    virtual ~BoardEventBase() = default;
    virtual void RemoveAllListeners() = 0;
};

// What a board tells those who listen, in the order in which they came. They may come and go while it is
// being told: who left hears no more of it, who came hears the next one.
//
//     board.GetEvent<LevelRearrangePostEvent>()->AddListener<&ColorChangeBlock::OnLevelPostRearranged>(*this);
template <class... Arguments>
class BoardEvent : public BoardEventBase {
  public:
    template <auto Method, class Listener>
    void AddListener(Listener& listener) {
        mListeners.push_back({&listener, &CallMethod<Method, Listener>});
    }
    template <auto Method, class Listener>
    void RemoveListener(Listener& listener) {
        const Entry entry{&listener, &CallMethod<Method, Listener>};
        if (const auto found = std::find(mListeners.begin(), mListeners.end(), entry);
            found != mListeners.end()) {
            *found = {};
        }
    }
    void RemoveAllListeners() override { std::fill(mListeners.begin(), mListeners.end(), Entry{}); }

    void Raise(Arguments... arguments) {
        if (mListeners.empty()) return;
        ++mDepth;
        const std::size_t count = mListeners.size();
        for (std::size_t i = 0; i < count; ++i) {
            if (const Entry entry = mListeners[i]; IsTaken(entry)) entry.call(entry.listener, arguments...);
        }
        if (--mDepth == 0) std::erase(mListeners, Entry{});
    }

  private:
    struct Entry {
        void* listener = nullptr;
        void (*call)(void* listener, Arguments...) = nullptr;
        bool operator==(const Entry&) const = default;
    };
    static bool IsTaken(const Entry& entry) { return entry.call != nullptr; }

    template <auto Method, class Listener>
    static void CallMethod(void* listener, Arguments... arguments) {
        (static_cast<Listener*>(listener)->*Method)(arguments...);
    }

    std::vector<Entry> mListeners;
    int mDepth = 0;
};

// The events of one board. One comes into being when somebody first asks for it, so that blocks may bring
// their own kinds.
class BoardEvents {
  public:
    template <class Event>
    Event& Get() {
        for (const std::unique_ptr<BoardEventBase>& each : mEvents) {
            BoardEventBase& event = *each;
            if (typeid(event) == typeid(Event)) return static_cast<Event&>(event);
        }
        mEvents.push_back(std::make_unique<Event>());
        return static_cast<Event&>(*mEvents.back());
    }
    void RemoveAllListeners() {
        for (const std::unique_ptr<BoardEventBase>& event : mEvents) event->RemoveAllListeners();
    }

  private:
    std::vector<std::unique_ptr<BoardEventBase>> mEvents;
};

struct LevelLoadedEvent : BoardEvent<Level&> {};
struct LevelLayerLoadedEvent : BoardEvent<Level&> {};  // before the spawners are made

// The board begins to move, and has come to rest; whether it follows a move of the player.
struct LevelRearrangeStartEvent : BoardEvent<bool> {};
struct LevelRearrangeEndEvent : BoardEvent<bool> {};
struct LevelRearrangePostEvent : BoardEvent<bool> {};  // only while the game goes on: what acts once a turn

struct BoardPhaseStarted : BoardEvent<int> {};  // phase, from 1
struct BoardPhaseEnd : BoardEvent<> {};

struct CameraShakeEventData {
    int numOfShakes = 0;
    float distance = 0;
    float speed = 0;
    engine::Vector3 shakeAmount;
};
struct CameraShakeEvent : BoardEvent<const CameraShakeEventData&> {};  // PuzzleCamera shakes by its own table

}  // namespace game
