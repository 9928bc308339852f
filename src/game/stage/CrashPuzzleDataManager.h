#pragma once

#include <optional>

#include "engine/core/Function.h"
#include "game/foundation/Singleton.h"
#include "game/stage/StageCachingFile.h"

namespace game {

// Keeps the stage that is being played, and offers it again when the game was killed meanwhile. It is saved
// at its start and after every turn, and forgotten as soon as it ends, however that happens: a win as soon as
// it has been paid.
class CrashPuzzleDataManager final : public Singleton<CrashPuzzleDataManager> {
  public:
    ~CrashPuzzleDataManager();

    // Stages of this kind are kept: once the first tutorial is over.
    static bool CheckCrashContinuePossbleMode(StageModeType mode);
    // An interrupted stage was found, and is offered or goes on.
    bool IsCrashContinueStatus() const { return m_isCrashContinue.value_or(false); }

    void SaveCrashPuzzleStageData();
    void KeepUsedItem(int item);  // until the next save it is given back, if the game is killed
    void ClearCrashInGameStageData();
    void Forget();                     // it belongs to a state that has been replaced
    void LoadJsonCrashStageManager();  // once in a run of the game

    // --- Going on
    void SetChangeSceneEvent(engine::Callback callback) { mChangeStageSceneCallback = std::move(callback); }
    bool IsSeasonOver() const;  // of a league stage, which can't go on then
    void SendPacketCrashStartStage();
    // The stage that is being built is the interrupted one.
    bool IsResuming() const;
    const LevelCache* GetSavedLevel() const;
    const CrashPuzzleCache& Saved() const { return mStageCachingFile.mCrashPuzzleCache; }

  private:
    bool CheckCrashContinueStatus() const;
    bool FitsTheTables() const;
    void GiveBackUsedItems();
    void SendStartGame(int stageIndex);
    void StageStartCallback();
    void SaveJsonCrashStageManager();

    StageCachingFile mStageCachingFile;
    engine::Callback mChangeStageSceneCallback;
    std::optional<bool> m_isCrashContinue;  // nothing until the file was read
};

}  // namespace game
