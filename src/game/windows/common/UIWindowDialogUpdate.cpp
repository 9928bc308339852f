#include "game/windows/common/UIWindowDialogUpdate.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIExtension.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowDialogUpdate> kClass;
constexpr int kMegabytes = 100000092;

}  // namespace

void UIWindowDialogUpdate::SetInfo(Info data) {
    UIBaseDialogWindow::SetInfo(data);
    const auto* shown = As<UIWindowDialogUpdateData>(data);
    if (!shown) return Close();
    mCallBack = std::move(shown->mCallBack);
    ButtonOption(shown->mButtonOption);
    UIExtension::SetText(mDescriptionTarget.Get(), GameTableManager::GetText(shown->mDescriptionTarget));
    UIExtension::SetText(mVersion.Get(), shown->mVersion);
    const std::string size = engine::Format("{0:0.##}", shown->mMbSize);
    UIExtension::SetText(mDescription.Get(), engine::Format(GameTableManager::GetText(kMegabytes), size));
}

bool UIWindowDialogUpdate::OnKeyEscapeExcute() {
    OnClose();
    return true;
}

void UIWindowDialogUpdate::Answer(DialogButtonClickType clicked) {
    if (IsClose()) return;  // answered already; it is only still to be seen
    const auto callBack = std::exchange(mCallBack, {});
    Close();
    if (callBack) callBack(clicked);
}

}  // namespace game
