#include "game/ui/stage/UIStagePausePopup.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/flow/StageMessages.h"
#include "game/media/SoundManager.h"
#include "game/media/VibrationManager.h"
#include "game/player/Stages.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/ui/stage/UIWindowStageReady.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIStagePausePopup> kClass;
constexpr float kAfterWarning = 0.3f;

}  // namespace

void UIStagePausePopup::OnCreated() {
    UIStagePopup::OnCreated();
    mSound->Set(SoundManager::GetFXSoundMute() == 0, true);
    mMusic->Set(SoundManager::GetBGMSoundMute() == 0, true);
    mVibrate->Set(VibrationManager::IsVibrate(), true);
}

void UIStagePausePopup::SetInfo(Info data) {
    CachingManager::GetLastSelectStage(mMode, mIndex);
    mGoals->ShowRunningStage();
    UIStagePopup::SetInfo(std::move(data));
}

// --- Continuing

void UIStagePausePopup::OnClickContinueEvent() {
    if (!IsDecided()) mClosePopupRoutine = StartRoutine(CloseInNextFrame());
}

bool UIStagePausePopup::OnKeyEscapeExcute() {
    OnClickContinueEvent();
    return true;
}

engine::Routine UIStagePausePopup::CloseInNextFrame() {
    co_await engine::NextFrame();
    ClosePopup();
}

// --- Restarting and leaving

void UIStagePausePopup::OnClickRetryEvent() {
    if (IsDecided()) return;
    LeaveStage([retry = WhileOpen([this] { Retry(); })](bool wasAsked) {
        wasAsked ? UIUtils::DelayUnScaledTime(kAfterWarning, retry) : retry();
    });
}

void UIStagePausePopup::OnClickQuitEvent() {
    if (IsDecided()) return;
    LeaveStage(WhileOpen([this](bool) { Quit(); }));
}

void UIStagePausePopup::Retry() {
    if (IsDecided()) return;
    auto* ready = UIManager::Instance().OpenModalWindow<UIWindowStageReady>();
    if (!ready) return;
    ready->SetStageEnterEvent(true, [] {
        UIManager::Instance().InActiveWindowSubTopLayer();
        PuzzleStageManager::Instance()->RestartGame();
    });
    ready->SetStageCancelEvent({});  // cancelling leads back to this popup
    ready->SetChallengeExpireEvent(WhileOpen([this] { Quit(); }));
}

void UIStagePausePopup::Quit() {
    if (IsDecided()) return;
    PuzzleStageManager::Instance()->StopGame();
    StageEndMsg message;
    message.mode = mMode;
    message.IsHome = true;
    message.stageId = static_cast<std::int16_t>(mIndex);
    message.result = -1;
    const engine::Ref<UIStagePausePopup> self = this;
    MessageExtention::Send(message);
    if (self && !IsClose()) ClosePopup();
}

// --- Settings

void UIStagePausePopup::OnEffectSound() {
    SoundManager::Instance()->SetEffectSoundMute(!mSound->isOn);
}

void UIStagePausePopup::OnBGMSound() {
    SoundManager::Instance()->SetBGMMute(!mMusic->isOn);
}

void UIStagePausePopup::OnVibration() {
    VibrationManager::Instance()->SetVibrate(mVibrate->isOn);
    VibrationManager::Instance()->TriggerSelection();
}

void UIStagePausePopup::OnHelpClik() {
    WindowHost::Get().OpenModalWindow("UITutorialList");
}

}  // namespace game
