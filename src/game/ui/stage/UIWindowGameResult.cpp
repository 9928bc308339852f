#include "game/ui/stage/UIWindowGameResult.h"

#include <algorithm>
#include <cmath>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "game/flow/SceneHost.h"
#include "game/flow/StageMessages.h"
#include "game/flow/TutorialHost.h"
#include "game/flow/UIEvent.h"
#include "game/player/Challenge.h"
#include "game/player/Goods.h"
#include "game/player/Profile.h"
#include "game/player/Stages.h"
#include "game/services/AdManager.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/ItemTables.h"
#include "game/tables/TextTables.h"
#include "game/ui/goods/UINavigation.h"
#include "game/ui/stage/EndTune.h"
#include "game/ui/stage/UIWindowStageReady.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"
#include "game/windows/common/UIRatingDialogs.h"

namespace game {
namespace {

using namespace Goods;

const engine::DescribedClasses<UIWindowGameResult> kClass;

enum Reward { Hearts, Gold, Stars, GoldForAd };
constexpr int kStage = 1002130, kStep = 1019010;
constexpr int kWonTune = 17;
constexpr float kUntilStars = 1.6f, kUntilCount = 0.1f, kCount = 0.75f, kStarsLand = 2.2f;

}  // namespace

void UIWindowGameResult::OnCreated() {
    mRewardTable->onReposition = [this] { FitRewards(); };
    UIBaseWindow::OnCreated();
}

void UIWindowGameResult::SetInfo(Info data) {
    const auto* result = As<UIGameReultData>(data);
    if (!result) return;
    UIEvent::SendSkillCancel();
    mResultData = *result;
    mIsLeaving = false;
    CachingManager::GetLastSelectStage(mMode, mStageindex);
    if (const Row<StageTableBase> stage = GameTableManager::GetStageTable(mMode, mStageindex))
        mStageData = stage;
    if (mResultData.mResult == 1) {
        UIEvent::SendExpression(ExpressionAni::WIN);
        Success();
    }
    UIBaseWindow::SetInfo(std::move(data));
}

void UIWindowGameResult::Success() {
    mClickLock.Lock();
    StartRoutine(ShowStar());
    ShowStage();
    Show(mCanHomeGachaBadge, CanHomeGacha());
    SetRewardItem();
    StartRoutine(ScoreText());
    Object().GetOrAddComponent<EndTune>().Play(kWonTune);
}

void UIWindowGameResult::ShowStage() {
    const Row<ContentsConfiguration> settings = GameTableManager::ContentsConf();
    const bool isChallenge = mMode == StageModeType::Challenge;
    const int step = CachingManager::GetStageGrade();  // the step just won is counted already
    const int index = mStageData ? mStageData->index : mStageindex;
    Show(mBtnGroup[1],
         isChallenge ? step < settings->maxChallengeStep : index < CachingManager::GetNormalMaxStage());
    Show(mObjScore, isChallenge);
    Show(mObjScoreBack, !isChallenge);
    mStageText->text = GameTableManager::GetText(isChallenge ? kStep : kStage,
                                                 isChallenge ? step : CachingManager::ConvertStageNum(index));
}

engine::Routine UIWindowGameResult::ShowStar() {
    co_await engine::RealSeconds(kUntilStars);
    const auto show = [this](const engine::Ref<engine::Animator>& stars, StageModeType mode) {
        stars->Object().SetActive(mMode == mode);
        stars->SetInteger("star", mMode == mode ? mResultData.mGrade : 0);
    };
    show(mStar, StageModeType::Normal);
    show(mChallenge, StageModeType::Challenge);
}

bool UIWindowGameResult::CanHomeGacha() {
    return CachingManager::IsInitialTutorialComplete() &&
           (CachingManager::IsStarBoxReady() ||
            CachingManager::IsStageClearGachaReward(GameTableManager::GetStageRewardStage()));
}

// --- Rewards

int UIWindowGameResult::GetItemCount(int itemId) const {
    const auto found = std::ranges::find(mResultData.mReceived, itemId, &RewardItem::itemId);
    return found == mResultData.mReceived.end() ? 0 : found->quantity;
}

void UIWindowGameResult::SetRewardItem() {
    mNewGold = GetItemCount(kGold);
    mNewStar = GetItemCount(kGoodsPiece);
    Show(mRewardGroupArray[Hearts], mResultData.mHartCount > 0);
    Show(mRewardGroupArray[Gold], mNewGold > 0);
    Show(mRewardGroupArray[Stars], mNewStar > 0);
    const bool hasOthers = ShowOtherRewards();
    Show(mObjRewardTitle, mResultData.mHartCount > 0 || mNewGold > 0 || mNewStar > 0 || hasOthers);
    mHeartText->text = std::to_string(mStageData ? mStageData->heart : 0);
    mNewStarText->text = UIUtils::GetCountComma(mNewStar);

    const Row<SystemConfiguration> settings = GameTableManager::SystemConf();
    const bool hasAd =
        mResultData.mFirstClear && AdManager::Get().GetAdRecordRemainCount(AdApiType::STAGE_GOLD) > 0;
    Show(mRewardGroupArray[GoldForAd], hasAd);
    mAdViewAddGoldLabel->text = engine::Format("+{0}", settings->clearADGold);
}

bool UIWindowGameResult::ShowOtherRewards() {
    std::size_t shown = 0;
    for (const RewardItem& item : mResultData.mReceived) {
        if (item.itemId == kGold || item.itemId == kGoodsPiece || shown == mOtherRewards.size()) continue;
        mOtherRewards[shown]->Object().SetActive(true);
        mOtherRewards[shown++]->SetInfo(item.itemId, item.quantity, false);
    }
    for (std::size_t i = shown; i < mOtherRewards.size(); ++i) mOtherRewards[i]->Object().SetActive(false);
    return shown > 0;
}

void UIWindowGameResult::FitRewards() {
    constexpr float kRoom = 768;
    const float scale = std::min(1.0f, kRoom / std::max(1.0f, mRewardTable->Box().width));
    mRewardTable->Object().SetLocalScale({scale, scale, 1});
}

engine::Routine UIWindowGameResult::ScoreText() {
    ShowScore(0);
    co_await engine::Seconds(kUntilCount);
    const int added = PuzzleStageManager::Instance()->ScoreAdd();
    Show(mScorEventGroup, added > 0);
    mScoreAdd->text = engine::Format("+{0}%", added);

    const engine::Clock& clock = engine::Runtime::Get().clock;
    const engine::Nanoseconds start = clock.GameTime();
    for (float passed = 0; passed < kCount; passed = engine::ToSeconds(clock.GameTime() - start)) {
        ShowScore(passed / kCount);
        co_await engine::NextFrame();
    }
    ShowScore(1);
    if (AsksForOpinion()) {
        co_await engine::Seconds(kStarsLand);  // the player gets to see the stars first
        UIUtils::OpenAppraise();
    }
    if (mStageData) TutorialHost::Get().StageEndTutorial(*mStageData);
    mClickLock.Unlock();
}

void UIWindowGameResult::ShowScore(float part) {
    const auto count = [part](int whole) {
        return UIUtils::GetCountComma(
            part < 1 ? static_cast<int>(std::floor(part * static_cast<float>(whole))) : whole);
    };
    mScoreText->text = count(mResultData.mScore);
    mGoldText->text = count(mNewGold);
    mEventScoreText->text = engine::Format("(+{0})", count(mResultData.mEvnetScore));
    Show(mEventScoreText, mResultData.mEvnetScore != 0);
}

// Asks once early on, and again later if the player hasn't answered.
bool UIWindowGameResult::AsksForOpinion() const {
    constexpr int kEarly = 10018, kLater = 10048;
    return mNewStar > 0 &&
           (mStageindex == kEarly || (mStageindex == kLater && !UIRatingDialog::IsAnswered()));
}

// --- Where to go from here

bool UIWindowGameResult::IsDecided() const {
    return mIsLeaving || IsClose() || AdManager::Get().IsPlayingRewardedAd();
}

void UIWindowGameResult::OnNext() {
    if (IsDecided()) return;
    if (!CachingManager::IsStageStartAble()) return UIUtils::CreateShopHeartUI();
    CachingManager::SetLastSelectStage(
        mMode, mMode == StageModeType::Challenge ? CachingManager::GetStageGrade() : mStageindex + 1);
    auto* ready = UIManager::Instance().OpenModalWindow<UIWindowStageReady>();
    if (!ready) return;
    ready->SetStageCancelEvent({});
    ready->SetStageEnterEvent(false, [close = WhileOpen([this] { Close(); })] {
        close();
        UIManager::Instance().InActiveWindowSubTopLayer();
        PuzzleStageManager::Instance()->OnNextStageStart();
    });
}

void UIWindowGameResult::OnHome() {
    if (IsDecided()) return;
    mIsLeaving = true;
    SceneHost::Get().GamePlayEnd();
}

void UIWindowGameResult::Close() {
    for (const engine::Ref<engine::Animator>& stars : {mStar, mChallenge}) stars->SetInteger("star", 0);
    UIBaseWindow::Close();
}

// --- More gold

void UIWindowGameResult::OnShowAd() {
    if (IsDecided()) return;
    const auto hideOffer = WhileOpen([this] {
        if (mResultData.mFirstClear) Show(mRewardGroupArray[GoldForAd], false);
    });
    AdManager::Get().ShowRewardedAd(AdApiType::STAGE_GOLD, [hideOffer] {
        hideOffer();
        OnRewardedAdCallBack();
    });
}

void UIWindowGameResult::OnRewardedAdCallBack() {
    const Row<SystemConfiguration> settings = GameTableManager::SystemConf();
    AdGoldDoneMsg message;
    message.no = static_cast<std::int16_t>(AdManager::Get().GetUsedCount(AdApiType::STAGE_GOLD) + 1);
    message.gold = settings->clearADGold;
    MessageExtention::Send(message);
}

}  // namespace game
