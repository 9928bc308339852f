#include "game/ui/account/UIAccountRecoverPopup.h"

#include <algorithm>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/render/ColorMarks.h"
#include "game/media/SoundManager.h"
#include "game/services/Now.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAccountRecoverPopup> kClass;

}  // namespace

UIAccountRecoverPopup* UIAccountRecoverPopup::Open(engine::DateTime endTime, CallBack callback) {
    auto* popup = UIManager::Instance().OpenModelessWindow<UIAccountRecoverPopup>();
    if (!popup) return nullptr;
    popup->mEndTime = endTime;
    popup->mCallBack = std::move(callback);
    popup->mShowing.Stop();
    popup->mShowing = popup->StartRoutine(popup->ShowTimeLeft());
    return popup;
}

void UIAccountRecoverPopup::SetLabel(const std::string& name, int level) {
    constexpr int kStage = 100002411;
    mName->text = engine::EscapeMarks(name);
    mLevel->text = GameTableManager::GetText(kStage, level);
}

engine::Routine UIAccountRecoverPopup::ShowTimeLeft() {
    constexpr int kTimeLeft = 100000129;
    while (true) {
        const std::int64_t seconds = std::max<std::int64_t>(UIUtils::GetUnixTimestamp(mEndTime) - Now(), 0);
        mDescription->text =
            GameTableManager::GetText(kTimeLeft, seconds / 86'400, seconds / 3600 % 24, seconds / 60 % 60);
        co_await engine::RealSeconds(1);
    }
}

void UIAccountRecoverPopup::Answer(DialogButtonClickType clicked) {
    const CallBack callback = std::move(mCallBack);
    UIBasePopup::Close();
    if (callback) callback(clicked);
}

bool UIAccountRecoverPopup::OnKeyEscapeExcute() {
    SoundManager::Instance()->PlaySound(SoundManager::mButtonClickSound);
    Close();
    return true;
}

}  // namespace game
