#include <gtest/gtest.h>

#include <vector>

#include "game/flow/StageMessages.h"
#include "game/player/PlayerState.h"
#include "game/player/Stages.h"
#include "game/stage/CrashPuzzleDataManager.h"

namespace game {
namespace {

// A player who has cleared eleven stages finds the file of a twelfth that was interrupted in its second
// phase.
struct InterruptedFile : PlayerState, MessageHost {
    InterruptedFile() {
        MessageHost::Set(this);
        conf.gameRestore = 1;
        GameTableManager::SetConfiguration(MakeRow(conf));
        std::vector<NormalStageTable> stages(20);
        for (int i = 0; i < 20; ++i) stages[static_cast<std::size_t>(i)].index = 10001 + i;
        for (NormalStageTable& stage : stages) stage.stage = 1;
        Table<NormalStageTable>(stages);
        StageMapTable map;
        map.index = 1;
        map.mapId = {7, 8};
        Table<StageMapTable>({map});
        SystemConfiguration rules;
        rules.mainStageRange = {10001, 10020};
        GameTableManager::SetConfiguration(MakeRow(rules));
        CachingManager::SetNormalMaxStage();
        CachingManager::SetFinalStage(10011);

        saved.mLastSelectStageMode = StageModeType::Normal;
        saved.mLastSelectStage = 10012;
        saved.CurrentPhaseNum = 2;
        file.level.id = 8;
    }
    ~InterruptedFile() override { MessageHost::Set(nullptr); }
    bool SendMessage(const IMessage& message) override {
        if (const auto* start = dynamic_cast<const StageStartMsg*>(&message)) starts.push_back(*start);
        return true;
    }

    void TestBody() override {}

    bool IsOffered() {
        file.Write();
        runtime.RunFrame();
        manager.LoadJsonCrashStageManager();
        return manager.IsCrashContinueStatus();
    }

    StageCachingFile file;
    CrashPuzzleCache& saved = file.mCrashPuzzleCache;
    CrashPuzzleDataManager& manager = CrashPuzzleDataManager::Instance();
    std::vector<StageStartMsg> starts;
};

TEST(InterruptedStage, IsOfferedAsLongAsItCanGoOn) {
    struct Case {
        const char* what;
        void (*change)(InterruptedFile&);
        bool isOffered;
    };
    using File = InterruptedFile;
    for (const Case& c :
         {Case{"the next stage", [](File&) {}, true},
          Case{"one that was skipped to", [](File& f) { f.saved.mLastSelectStage = 10013; }, true},
          Case{"one too far ahead", [](File& f) { f.saved.mLastSelectStage = 10014; }, false},
          Case{"no stage", [](File& f) { f.saved.mLastSelectStage = 0; }, false},
          Case{"a phase that the stage has no more", [](File& f) { f.saved.CurrentPhaseNum = 3; }, false},
          Case{"a board that it has no more", [](File& f) { f.file.level.id = 7; }, false},
          Case{"a challenge without a season",
               [](File& f) { f.saved.mLastSelectStageMode = StageModeType::Challenge; }, false},
          Case{"switched off",
               [](File& f) {
                   f.conf.gameRestore = 0;
                   GameTableManager::SetConfiguration(MakeRow(f.conf));
               },
               false}}) {
        InterruptedFile run;
        c.change(run);
        EXPECT_EQ(run.IsOffered(), c.isOffered) << c.what;
    }
}

TEST(InterruptedStage, CostsNothingAndIsForgottenWhenDeclined) {
    InterruptedFile run;
    ASSERT_TRUE(run.IsOffered());
    run.manager.SendPacketCrashStartStage();
    ASSERT_EQ(run.starts.size(), 1u);
    EXPECT_EQ(run.starts[0].stageId, 10012);
    EXPECT_EQ(run.starts[0].crashContinue, 1);

    run.manager.ClearCrashInGameStageData();
    run.manager.LoadJsonCrashStageManager();
    EXPECT_FALSE(run.manager.IsCrashContinueStatus());
    run.manager.SendPacketCrashStartStage();
    EXPECT_EQ(run.starts.size(), 1u);
}

}  // namespace
}  // namespace game
