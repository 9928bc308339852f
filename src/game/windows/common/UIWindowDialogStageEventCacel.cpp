#include "game/windows/common/UIWindowDialogStageEventCacel.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "engine/core/SceneObject.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowDialogStageEventCacel> kClass;

}  // namespace

UIWindowDialogStageEventCacel* UIWindowDialogStageEventCacel::Open(std::string name, std::string description,
                                                                   std::string_view spriteName, int count,
                                                                   CallBack callback) {
    auto* dialog = UIManager::Instance().OpenModelessWindow<UIWindowDialogStageEventCacel>();
    if (!dialog) return nullptr;
    dialog->mName->text = std::move(name);
    dialog->mDescription->text = std::move(description);
    dialog->mIcon->SetSprite(spriteName);
    dialog->SetCount(count);
    dialog->mCallBack = std::move(callback);
    return dialog;
}

void UIWindowDialogStageEventCacel::SetCount(int count) {
    mCount->Object().SetActive(count > 0);
    mCount->text = engine::Format("x{0}", count);
}

bool UIWindowDialogStageEventCacel::OnKeyEscapeExcute() {
    OnCloseAndPlaySound();
    return true;
}

}  // namespace game
