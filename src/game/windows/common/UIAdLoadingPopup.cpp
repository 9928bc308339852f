#include "game/windows/common/UIAdLoadingPopup.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/foundation/RunOnce.h"
#include "game/services/Now.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAdLoadingPopup> kClass;

constexpr int kSeconds = 20;

}  // namespace

void UIAdLoadingPopup::SetInfo(engine::Callback callback) {
    mCloseTime = Now() + kSeconds;
    mCloseCallBack = std::move(callback);
    OnUpdate();
}

void UIAdLoadingPopup::OnUpdate() {
    if (mCloseTime == 0) return;
    if (mCloseTime < Now()) return OnClose();
    mRemainTime->text = std::to_string(std::max<std::int64_t>(mCloseTime - Now(), 0));
}

void UIAdLoadingPopup::OnClose() {
    mCloseTime = 0;
    Close();
    RunOnce(mCloseCallBack);
}

}  // namespace game
