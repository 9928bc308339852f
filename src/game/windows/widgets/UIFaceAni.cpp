#include "game/windows/widgets/UIFaceAni.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "game/flow/LobbyHost.h"

namespace game {
namespace {

const engine::DescribedClasses<UIFaceAni> kClass;

}  // namespace

void UIFaceAni::OnStageSelectDisable() {
    auto* face = engine::Runtime::Get().scenes.FindComponent<UIFaceAni>();
    if (face && face->mIsShow && face->Object().IsActive()) face->OnStageClickAniStart();
}

void UIFaceAni::OnStageClickAniStart() {
    LobbyHost::Get().OnBestStage(false);
}

void UIFaceAni::OnStageShow() {
    mClickLock.Unlock();
    if (mIsShow) {
        LobbyHost::Get().OnBestStage(false);
    } else if (mAniendEvent) {
        mAniendEvent();
    }
}

}  // namespace game
