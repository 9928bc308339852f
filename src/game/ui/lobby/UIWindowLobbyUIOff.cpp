#include "game/ui/lobby/UIWindowLobbyUIOff.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowLobbyUIOff> kClass;

constexpr float kHideSeconds = 0.4f;

}  // namespace

bool UIWindowLobbyUIOff::IsOnTop() {
    const UIBaseWindow* top = UIManager::Instance().GetTopUI();
    return top && top->GetClass().IsA(engine::ClassOf<UIWindowLobbyUIOff>());
}

void UIWindowLobbyUIOff::SetInfo(Info data) {
    UIBasePopup::SetInfo(std::move(data));
    mObjShow->SetActive(false);
    mObjBackground->SetActive(true);
    StartRoutine(WaitUntilHidden());
}

engine::Routine UIWindowLobbyUIOff::WaitUntilHidden() {
    co_await engine::RealSeconds(kHideSeconds);
    mObjShow->SetActive(true);
    mObjBackground->SetActive(false);
}

void UIWindowLobbyUIOff::OnShow() {
    if (mObjShow->IsActive()) Close();
}

}  // namespace game
