#pragma once

#include "game/flow/MessageHandlers.h"
#include "game/player/CachingManager.h"
#include "game/player/PlayerAnswers.h"
#include "game/player/Stages.h"
#include "game/services/TimeManager.h"
#include "game/ui/GameWindows.h"

namespace game {

// Windows that really sell and give rewards, for a player who has finished the first lessons. It is noon.
struct BookWindows : GameWindows, MessageHost {
    static constexpr std::int64_t kDay = 86'400;

    BookWindows() {
        MessageHost::Set(this);
        SetDay(0);
        CachingManager::SetNewAccountDatas();
        GameTableManager::NormalMaxStageSchedualeWrapping();
        CachingManager::SetNormalMaxStage();
        CachingManager::SetFinalStage(10012);
    }
    ~BookWindows() override { MessageHost::Set(nullptr); }
    bool SendMessage(const IMessage& message) override { return MessageHandlers::Dispatch(message); }

    void SetDay(int day) {
        constexpr std::int64_t kFirstNoon = 1'767'268'800;  // 2026-01-01
        runtime.clock.SetUtcMilliseconds((kFirstNoon + day * kDay) * 1000);
        TimeManager::Instance()->StartTime();
    }
    template <class T>
    T* Open() {
        T* window = manager.OpenModalWindow<T>();
        runtime.RunFor(0.5f);
        return window;
    }
    void Close(UIBaseWindow* window) {
        window->Close();
        runtime.RunFor(0.5f);
    }

    PlayerAnswers answers;
};

}  // namespace game
