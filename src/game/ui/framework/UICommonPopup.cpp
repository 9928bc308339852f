#include "game/ui/framework/UICommonPopup.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/tables/TextTables.h"
#include "game/ui/framework/UIManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UICommonPopup> kClass;

}  // namespace

UICommonPopup* UICommonPopup::Open(int title, int description, CallBack callBack,
                                   const std::vector<int>& buttonText, SortingLayerType layer,
                                   LayerInOrderType order) {
    auto* popup = UIManager::Instance().OpenModelessWindow<UICommonPopup>({}, layer, order);
    if (!popup) return nullptr;
    if (popup->mTitle) popup->mTitle->text = GameTableManager::GetText(title);
    if (popup->mDescription) popup->mDescription->text = GameTableManager::GetText(description);
    popup->SetButtonText(buttonText);
    popup->mCallBack = std::move(callBack);
    return popup;
}

void UICommonPopup::SetButtonText(const std::vector<int>& ids) {
    if (ids.empty()) return;
    for (std::size_t i = 0; i < mButtonTexts.size(); ++i) {
        if (!mButtonTexts[i]) continue;
        mButtonTexts[i]->Object().Parent()->SetActive(i < ids.size());
        if (i < ids.size()) mButtonTexts[i]->text = GameTableManager::GetText(ids[i]);
    }
    if (mButtonPosSort) mButtonPosSort->Reposition();
}

bool UICommonPopup::OnKeyEscapeExcute() {
    Answer(0);
    return true;
}

void UICommonPopup::Answer(int button) {
    if (IsClose()) return;  // answered already; it is only still to be seen
    const engine::Ref<UICommonPopup> self = this;
    if (const CallBack callBack = std::exchange(mCallBack, {})) callBack(button);
    if (self && !mCallBack) Close();  // unless it was opened anew meanwhile
}

}  // namespace game
