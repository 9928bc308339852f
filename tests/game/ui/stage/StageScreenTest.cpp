#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "DraftData.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "engine/platform/DiskFiles.h"
#include "engine/platform/Settings.h"
#include "engine/widgets/UIRoot.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleBoardScroller.h"
#include "game/board/play/matches/PuzzleSuggest.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/ResourcesManager.h"
#include "game/flow/StageMessages.h"
#include "game/flow/UIEvent.h"
#include "game/services/AdManager.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/ui/GameWindows.h"
#include "game/ui/stage/UIExpressionAniEvent.h"
#include "game/ui/stage/UIGoalElement.h"
#include "game/ui/stage/UILimitElement.h"
#include "game/ui/stage/UIMissionAlarmPopup.h"
#include "game/ui/stage/UIRegenLevelPopup.h"
#include "game/ui/stage/UIScoreProgressBar.h"
#include "game/ui/stage/UIStagePhase.h"
#include "game/ui/stage/UIWindowStageScreen.h"
#include "game/ui/stage/UIWindowStageText.h"
#include "game/windows/UIManager.h"
#include "game/windows/widgets/Awning.h"

namespace game {
namespace {

// Real stages on their real screen, with the game's own data.
struct StageScreen : GameWindows, MessageHost {
    StageScreen() {
        engine::SceneObject& boards = engine::SceneObject::Create("boards");
        boards.SetLocalScale(engine::Vector3{1, 1, 1} * engine::UIRoot::kDesignUnit);
        boards.AddComponent<PuzzleBoardScroller>();
        MessageHost::Set(this);
        stage.Initialize();
    }
    ~StageScreen() override {
        MessageHost::Set(nullptr);
        StageHost::Set(nullptr);
    }
    bool SendMessage(const IMessage& message) override {
        hasEnded |= dynamic_cast<const StageEndMsg*>(&message) != nullptr;
        return true;
    }

    void Start(int number) {
        stage.LastSelectedStage = static_cast<std::int16_t>(10000 + number);
        stage.OnEnterScene();
        ASSERT_NE(UIWindowStageScreen::Instance(), nullptr);
    }
    UIWindowStageScreen& Screen() { return *UIWindowStageScreen::Instance(); }
    std::vector<UIGoalElement*> Slots() {
        return Screen().mMissionGroup->Object().GetComponentsInChildren<UIGoalElement>();
    }
    void Move() {
        const std::vector<Swap> swaps = stage.CurrentPhaseBoard()->CurrentSuggest()->GetMatchableColorSwaps();
        ASSERT_FALSE(swaps.empty());
        stage.CurrentPhaseBoard()->SwapTiles(*swaps[0].tileB, *swaps[0].tileA);
    }

    PuzzleStageManager& stage = *PuzzleStageManager::Instance();
    bool hasEnded = false;
};

TEST_F(StageScreen, ShowsTheGoalsBeforePlayBegins) {
    Start(3);
    const engine::Ref<UIMissionAlarmPopup> alarm =
        UIManager::Instance().FindUIWindow<UIMissionAlarmPopup>(true);
    ASSERT_TRUE(alarm);
    EXPECT_EQ(alarm->mMissionGroup->Object().GetComponentsInChildren<UIGoalElement>().size(), Slots().size());
    runtime.RunFor(1.4f);
    EXPECT_EQ(stage.GetState(), StageState::Idle);
    runtime.RunFor(0.2f);
    EXPECT_EQ(stage.GetState(), StageState::Started);
    EXPECT_EQ(Screen().mMoveLimit->mLimitText->text, std::to_string(stage.CurrentStage()->limitValue));
}

TEST_F(StageScreen, ShowsWhomToDriveAwayFromABossStage) {
    for (const int number : {57, 59}) {
        Start(number);
        const engine::Ref<UIMissionAlarmPopup> alarm =
            UIManager::Instance().FindUIWindow<UIMissionAlarmPopup>(true);
        ASSERT_TRUE(alarm);
        runtime.RunFor(1.9f);
        EXPECT_FALSE(alarm->mBaseGroup->IsActive());
        EXPECT_EQ(alarm->mBossParent->Children().size(), 1u);
        EXPECT_EQ(stage.GetState(), StageState::Idle);
        runtime.RunFor(0.2f);
        EXPECT_EQ(stage.GetState(), StageState::Started);
        stage.OnStageEnd();
    }
}

// The number of a goal changes when a block lands there, not while it is still flying.
TEST_F(StageScreen, GoalsCountWhatHasArrived) {
    Start(3);
    runtime.RunFor(2);
    const auto shown = [this] {
        int sum = 0;
        for (const UIGoalElement* slot : Slots()) sum += std::stoi(slot->amountText->text);
        return sum;
    };
    const auto missing = [this] {
        int sum = 0;
        for (const UIGoalElement* slot : Slots()) {
            const auto& goal = static_cast<const CollectBlockGoal&>(*slot->CurrentGoal());
            sum += std::max(0, goal.totalCount - stage.CurrentScore()->GetTotalCollectBlockAmount(
                                                     goal.collect, goal.isBase));
        }
        return sum;
    };
    bool hasWaited = false;
    for (int move = 0; move < 5 && !stage.IsEndGame(); ++move) {
        Move();
        for (int frame = 0, before = shown(); frame < 60 * 10; ++frame) {
            runtime.RunFor(1 / 60.0f);
            const int now = shown();
            ASSERT_GE(now, missing());
            ASSERT_LE(now, before);
            hasWaited |= now > missing();
            before = now;
        }
        EXPECT_EQ(shown(), missing());
    }
    EXPECT_TRUE(hasWaited);
}

TEST_F(StageScreen, BeginsAnewWithFreshSlots) {
    Start(3);
    runtime.RunFor(2);
    const std::size_t count = Slots().size();
    Move();
    runtime.RunFor(0.8f);  // icons are flying
    UIManager::Instance().InActiveWindowSubTopLayer();
    stage.RestartGame();
    runtime.RunFor(4);
    EXPECT_EQ(stage.GetState(), StageState::Started);
    ASSERT_EQ(Slots().size(), count);
    for (const UIGoalElement* slot : Slots()) {
        EXPECT_EQ(slot->amountText->text,
                  std::to_string(static_cast<const CollectBlockGoal&>(*slot->CurrentGoal()).totalCount));
    }
    EXPECT_EQ(Screen().mProgressBarArray[0]->ShownScore(), 0);
    EXPECT_EQ(UIManager::Instance().GetTopUI(), &Screen());  // the back key pauses
}

TEST_F(StageScreen, TheScoreCountsUpAlongItsStars) {
    Start(3);
    runtime.RunFor(2);
    UIScoreProgressBar& bar = *Screen().mProgressBarArray[0];
    const std::vector<int> stars = stage.GetStarScore();
    ASSERT_EQ(stars.size(), 3u);
    const int halfWay = stars[0] + (stars[1] - stars[0]) / 2;
    EXPECT_FLOAT_EQ(bar.GetPersent(halfWay), 1.5f);
    EXPECT_EQ(bar.GetCurrentScore(1.5f), halfWay);

    const struct {
        int from, to;
        float seconds;
    } kCounts[] = {{0, halfWay, 1}, {stars[2], stars[2] + 500, 0.3f}, {stars[2], stars[2] + 200, 0.12f}};
    for (const auto& [from, to, seconds] : kCounts) {
        bar.UpdateAni(from);
        runtime.RunFor(1 / 60.0f);
        bar.UpdateScore(to);
        EXPECT_GT(bar.ShownScore(), from);  // at once, for a cascade may score in every frame
        runtime.RunFor(seconds - 0.1f);
        EXPECT_LT(bar.ShownScore(), to);
        runtime.RunFor(0.15f);
        EXPECT_EQ(bar.ShownScore(), to);
    }
}

TEST_F(StageScreen, ShowsWhichBoardItIsAt) {
    Start(140);  // two boards
    const auto looks = [this] {
        std::string text;
        for (const UIStagePhase::UIPhase& phase : Screen().mPhase->mPhaseGroup) {
            if (!phase.mParent->IsActive()) continue;
            text += phase.mCompletMark->IsActive() ? "+" : phase.mCurrentMark->IsActive() ? "o" : ".";
            if (phase.mNextBar->IsActive()) text += "-";
        }
        return text;
    };
    EXPECT_EQ(looks(), "o-.");
    Screen().mPhase->SetCurrentPhase(2);
    EXPECT_EQ(looks(), "+-o");
    Screen().mPhase->InitPhase(3);
    Screen().mPhase->SetCurrentPhase(2);
    EXPECT_EQ(looks(), "+-o-.");
    Screen().mPhase->InitPhase(1);
    EXPECT_EQ(looks(), "");
}

TEST_F(StageScreen, AChallengeLooksDifferent) {
    const auto awnings = [this] {
        std::string shown;
        for (const Awning* awning : Screen().Object().GetComponentsInChildren<Awning>())
            shown += awning->stripes;
        return shown;
    };
    Start(3);
    EXPECT_EQ(awnings(), "berry");
    EXPECT_EQ(Screen().mStageNum->text, "3");
    stage.OnStageEnd();
    stage.LastStageType = StageModeType::Challenge;
    stage.LastSelectedStage =
        static_cast<std::int16_t>(GameTableManager::RowsOf<SpecialStageTable>().begin()->key);
    stage.OnEnterScene();
    EXPECT_EQ(awnings(), "teal");
    EXPECT_FALSE(Screen().mGroup[0]->IsActive());
    EXPECT_TRUE(Screen().mGroup[1]->IsActive());
    stage.LastStageType = StageModeType::Normal;
}

TEST_F(StageScreen, WarnsWhenFewMovesAreLeft) {
    Start(3);
    runtime.RunFor(2);
    const engine::Animator& warning = *Screen().mMoveLimit->mWarning;
    for (const auto& [left, state] : {std::pair{6, "Calm"}, {5, "Warning"}, {1, "Warning"}, {0, "Calm"}}) {
        stage.SetLimit(left);
        runtime.RunFor(0.1f);
        EXPECT_EQ(warning.CurrentState(), state) << left;
        EXPECT_EQ(Screen().mMoveLimit->mLimitText->text, std::to_string(left));
    }
    stage.CurrentPhaseBoard()->AddPBCondition(PBCondiType::Awarding);  // the moves left become prizes
    stage.SetLimit(3);
    runtime.RunFor(0.1f);
    EXPECT_EQ(warning.CurrentState(), "Calm");
}

TEST_F(StageScreen, TheAvatarFollowsTheGame) {
    Start(3);
    runtime.RunFor(2);
    UIExpressionAniEvent& avatar = *Screen().mExpression;
    const int limit = stage.CurrentStage()->limitValue;
    const auto settings = GameTableManager::SystemConf();
    const auto movesAt = [limit](int percent) { return limit * percent / 100; };
    stage.SetLimit(limit);
    EXPECT_EQ(avatar.CurrentState(), ExpressionAni::IDLE);
    stage.SetLimit(movesAt(settings->lumianeTurnA));
    EXPECT_EQ(avatar.CurrentState(), ExpressionAni::IDLE_BAD1);
    stage.SetLimit(movesAt(settings->lumianeTurnB));
    EXPECT_EQ(avatar.CurrentState(), ExpressionAni::IDLE_BAD2);

    avatar.ExpressionCompliment(ComplimentType::Excellent);
    EXPECT_EQ(avatar.CurrentState(), ExpressionAni::EXCELLENT);
    UIEvent::SendExpression(ExpressionAni::PROGRESS);
    avatar.ExpressionCompliment(ComplimentType::Awesome);  // praise doesn't replace progress
    EXPECT_EQ(avatar.CurrentState(), ExpressionAni::PROGRESS);
    avatar.CheckExpression();
    EXPECT_EQ(avatar.CurrentState(), ExpressionAni::PROGRESS);
    avatar.CheckExpression();  // a move that brought nothing
    EXPECT_EQ(avatar.CurrentState(), ExpressionAni::BAD);
    UIEvent::SendExpression(ExpressionAni::IDLE);
    EXPECT_EQ(avatar.CurrentState(), ExpressionAni::BAD);
}

TEST_F(StageScreen, PointsFloatWhereTheyWereMade) {
    Start(3);
    runtime.RunFor(2);
    const auto* texts = UIManager::Instance().FindUIWindow<UIWindowStageText>(true);
    ASSERT_TRUE(texts);
    for (int i = 0; i < 10; ++i) UIEvent::SendStageScore(60 + i, {0.1f, 0.2f, 0}, "#FF0000");
    UIEvent::SendStageScore(0, {}, "#FF0000");
    UIEvent::SendStageDstory(1, {});
    UIEvent::SendStageDstory(3, {});
    const auto items = texts->Object().GetComponentsInChildren<UIStageTextItem>();
    ASSERT_EQ(items.size(), 11u);
    EXPECT_EQ(items[9]->mTextLabel->text, "69");
    EXPECT_NEAR(items[9]->Object().Position().y, 0.2f, 1e-4f);
    EXPECT_EQ(items[10]->mTextLabel->text, "-3");
    runtime.RunFor(1);
    EXPECT_TRUE(texts->Object().GetComponentsInChildren<UIStageTextItem>().empty());
}

TEST_F(StageScreen, WaitsForWhoeverLeftItButNotForAFilm) {
    struct Films : AdManager {
        Films() { AdManager::Set(this); }
        ~Films() override { AdManager::Set(nullptr); }
        bool IsApplicationPauseByAd() override { return hasTakenOver; }
        void ResetRewardedAdFlag() override { hasTakenOver = false; }
        bool hasTakenOver = false;
    } films;
    Start(3);
    runtime.RunFor(2);
    films.hasTakenOver = true;
    for (const StageState expected : {StageState::Started, StageState::Paused}) {
        runtime.SetApplicationPaused(true);
        runtime.SetApplicationPaused(false);
        EXPECT_EQ(stage.GetState(), expected);
    }
}

TEST_F(StageScreen, TheMixingNoticeWaitsForTheStage) {
    Start(3);
    auto* notice = UIManager::Instance().OpenModalWindow<UIRegenLevelPopup>();
    ASSERT_TRUE(notice);
    const std::string words = notice->mTextLabel->text.substr(0, notice->mTextLabel->text.find('.'));
    for (const char* dots : {".", "..", "...", ".", ".."}) {
        EXPECT_EQ(notice->mTextLabel->text, words + dots);
        runtime.RunFor(0.4f);
    }
    notice->Close();
    EXPECT_TRUE(notice->Object().IsActive());
    runtime.RunFor(1);
    EXPECT_FALSE(notice->Object().IsActive());
}

}  // namespace
}  // namespace game
