#include "game/windows/common/UIWindowSceneLoading.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/Runtime.h"
#include "engine/render/Texture.h"
#include "game/content/ResourcesManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowSceneLoading> kClass;

constexpr float kHidingSeconds = 0.2f;

}  // namespace

void UIWindowSceneLoading::Show() {
    UIManager::Instance().OpenModalWindow<UIWindowSceneLoading>();
    engine::Texture::WaitUntilAllDecoded();
}

void UIWindowSceneLoading::End(engine::Callback destoryAction) {
    auto* window = UIManager::Instance().FindUIWindow<UIWindowSceneLoading>(true);
    if (window) {
        window->CloseLoading(std::move(destoryAction));
    } else if (destoryAction) {
        destoryAction();
    }
}

bool UIWindowSceneLoading::IsEnded() {
    return !UIManager::Instance().FindUIWindow<UIWindowSceneLoading>(true);
}

void UIWindowSceneLoading::OnEnabled() {
    UIBaseWindow::OnEnabled();
    CancelInvoke<&UIWindowSceneLoading::Close>();
    SetShown(true);
}

void UIWindowSceneLoading::SetInfo(Info data) {
    const auto& settings = GameTableManager::ContentsConf();
    if (settings->loadingTipMax > 0) {
        const int tip = engine::Runtime::Get().random.Range(1, settings->loadingTipMax + 1);
        const auto picture = ResourcesManager::LoadBundle<engine::Sprite>(
            engine::Format("images/loading/Loading_{0:d2}.png", tip), true);
        if (picture) mTipRender->sprite = picture;
    }
    UIBaseWindow::SetInfo(std::move(data));
}

void UIWindowSceneLoading::CloseLoading(engine::Callback destoryAction) {
    SetInActiveCallBack(std::move(destoryAction));
    SetShown(false);
    CancelInvoke<&UIWindowSceneLoading::Close>();
    Invoke<&UIWindowSceneLoading::Close>(kHidingSeconds);
}

void UIWindowSceneLoading::SetShown(bool isShown) {
    mAni->SetBool("show", isShown);
}

}  // namespace game
