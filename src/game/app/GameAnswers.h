#pragma once

#include "game/board/BoardHost.h"
#include "game/flow/PlayerHost.h"
#include "game/net/WebManager.h"
#include "game/player/PlayerAnswers.h"

namespace game {

// Answers, while it lives, what the lower rooms ask of the game as a whole.
class GameAnswers final : public PlayerAnswers, public BoardHost, public PlayerHost {
  public:
    GameAnswers() {
        BoardHost::Set(this);
        PlayerHost::Set(this);
    }

    // --- Services and tables
    bool IsProductionEnv() override;
    std::string GetNativeLanaguage() override;
    void SetApplicationLanguage(std::string_view code) override;
    void OnLanguageChanged() override;
    void RefreshFreeHeartBadge() override;
    void RefreshFreeGoldBadge() override;
    void RequestUserTimeZone(std::string_view id, WebManager::OnAnswer onAnswer) override;

    // --- Boards
    void SetActiveUICamera(bool active) override;
    void AddThreeMatchCount(int count) override;
    void AddBlockData(int blockID) override;
    void AddWaffleCount() override;
    void AddFloristCount() override;
    int GetConsDefeats() override;
    bool IsInitialTutorialComplete() override;
    int GetFloristCollectId() override;
    int GetWaffleCollectId() override;
    const LevelCache* GetSavedLevel() override;

    // --- The player's save
    void OnWriteFailed(bool isDiskFull, engine::Callback retry) override;
    void OnNoAnswer() override;
    void OnStateReplaced() override;
};

}  // namespace game
