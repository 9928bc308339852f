#include "game/windows/common/UIWindowDialogUpdate.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "game/tables/TextTables.h"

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
    mDescriptionTarget->text = GameTableManager::GetText(shown->mDescriptionTarget);
    mVersion->text = shown->mVersion;
    mDescription->text = GameTableManager::GetText(kMegabytes, engine::Format("{0:0.##}", shown->mMbSize));
}

}  // namespace game
