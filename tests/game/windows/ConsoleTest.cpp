#include <gtest/gtest.h>

#include "DraftData.h"
#include "TempFolder.h"
#include "engine/assets/Template.h"
#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/DiskFiles.h"
#include "engine/platform/Settings.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UIRoot.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/ResourceUtils.h"
#include "game/content/ResourcesManager.h"
#include "game/player/Stages.h"
#include "game/services/ServiceHost.h"
#include "game/tables/ConfigurationTables.h"
#include "game/windows/console/ConsoleController.h"
#include "game/windows/console/ConsoleManager.h"
#include "game/windows/console/LobbySceneConsole.h"
#include "game/windows/console/StageSceneConsole.h"
#include "game/windows/console/WindowDebugLog.h"

namespace game {
namespace {

struct DevelopersConsole : testing::Test {
    const TempFolder folder;
    engine::DiskFiles files{{DraftData(), folder.path, folder.path}};
    engine::Settings settings{files};
    engine::Runtime runtime;
};

TEST_F(DevelopersConsole, IsMadeOnceAndAnswers) {
    EXPECT_FALSE(ConsoleManager::HasCheat(CheatKey{1}));
    EXPECT_FALSE(ConsoleManager::IsInstance());
    ConsoleManager& console = *ConsoleManager::Instance();
    console.Initialize();  // without its template
    console.Output("lost");
    EXPECT_TRUE(console.Commands().Lines().empty());

    ResourcesManager::Instance().Initialize();
    AssetBundleManager::Instance()->LoadFileAssetBundle(ResourceUtils::FONT_DIR);
    engine::UIRoot::Create();
    console.Initialize();
    console.Initialize();
    const auto controllers = console.Object().GetComponentsInChildren<ConsoleController>(true);
    ASSERT_EQ(controllers.size(), 1u);
    const engine::Label& shown = *controllers[0]->mOutput;
    console.Output("{0} of {1}", 1, 2);
    console.OutputColor({1, 0, 0, 1}, "");
    EXPECT_EQ(shown.text, "1 of 2\nEmptyException\n");
    console.Run("콘솔정리");
    EXPECT_EQ(shown.text.find("1 of 2"), std::string::npos);

    EXPECT_FALSE(controllers[0]->mWindow->IsActiveSelf());
    console.Toggle();
    EXPECT_TRUE(controllers[0]->mWindow->IsActiveSelf());

    console.AddCheat(CheatKey{5});
    console.RemoveCheat(CheatKey{1});
    EXPECT_TRUE(ConsoleManager::HasCheat(CheatKey{4}));
    EXPECT_FALSE(ConsoleManager::HasCheat(CheatKey{1}));
}

TEST_F(DevelopersConsole, AnswersInAStage) {
    StageSceneConsole::RegisterCommands();
    const std::string help = ConsoleManager::Instance()->Commands().Help("턴카운트상태");
    EXPECT_NE(help.find("1:활성 상태"), std::string::npos);
    EXPECT_EQ(StageSceneConsole::MoveTurnCount({}), help);
    EXPECT_NE(StageSceneConsole::MoveTurnCount({"0"}), StageSceneConsole::MoveTurnCount({"1"}));
    StageSceneConsole::UnRegisterCommands();
    EXPECT_NE(ConsoleManager::Instance()->Commands().Help("턴카운트상태"), help);
}

TEST_F(DevelopersConsole, ChangesTheNextStageOrSaysWhyNot) {
    LobbySceneConsole::RegisterCommands();
    const std::string help = ConsoleManager::Instance()->Commands().Help("스테이지레벨");
    const auto change = [](std::string word) {
        return LobbySceneConsole::ChangeStageLevel({std::move(word)});
    };
    EXPECT_EQ(LobbySceneConsole::ChangeStageLevel({}), help);
    EXPECT_NE(change("1").find("[0 ~ 0]"), std::string::npos);  // nothing is loaded yet

    auto configuration = std::make_shared<SystemConfiguration>();
    configuration->maxStageLv = 10005;
    GameTableManager::SetConfiguration(Row<SystemConfiguration>(configuration));
    for (const char* wrong : {"0", "-3", "three", "10006", "6000"}) {
        const std::string reply = change(wrong);
        EXPECT_NE(reply.find("[0 ~ 10005]"), std::string::npos) << wrong;
        EXPECT_TRUE(reply.ends_with(help)) << wrong;
    }

    NormalStageTable stage;
    stage.index = 10003;
    GameTableManager::AddRows(std::span<const NormalStageTable>(&stage, 1));
    for (const char* right : {"3", "10003"}) {
        EXPECT_NE(change(right).find(right), std::string::npos);
        EXPECT_EQ(CachingManager::GetBestClearStageNormal(), 10002);
    }

    struct Players : ServiceHost {
        Players() { Set(this); }
        ~Players() override { Set(nullptr); }
        bool IsProductionEnv() override { return true; }
    } players;
    EXPECT_TRUE(change("3").ends_with(help));
}

TEST_F(DevelopersConsole, ALogShowsItsNewestLineWhenItIsOpened) {
    WindowDebugLog::AddLogText("nobody reads it");
    ResourcesManager::Instance().Initialize();
    AssetBundleManager::Instance()->LoadFileAssetBundle(ResourceUtils::FONT_DIR);
    const auto prefab = ResourcesManager::Load<engine::Template>("UI/Debug Log", false);
    auto& log = *prefab->Create(&engine::UIRoot::Create().LayerRoot(0)).GetComponent<WindowDebugLog>();
    runtime.RunFrame();
    log.OnClose();
    EXPECT_FALSE(log.mScroll->IsActive());
    for (int i = 0; i < 40; ++i) WindowDebugLog::AddLogText(std::to_string(i));
    log.OnOpen();
    for (int i = 0; i < 3; ++i) runtime.RunFrame();
    const auto& lines = log.mTable->Object().Children();
    ASSERT_EQ(lines.size(), 40u);
    EXPECT_EQ(lines.back()->GetComponent<engine::Label>()->text, "39");
    const engine::Rect seen = log.mScroll->GetPanel().WorldBounds();
    EXPECT_GT(lines.back()->Position().y, seen.y);
    EXPECT_LT(lines.back()->Position().y, seen.y + seen.height / 4);
}

}  // namespace
}  // namespace game
