#include "game/windows/widgets/UICustomLabel.h"

#include "engine/core/DescribeClasses.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UICustomLabel> kClass;

}  // namespace

void UICustomLabel::SetStringKey(int key) {
    if (key == StringKey) return;
    StringKey = key;
    ReplaceText();
}

void UICustomLabel::ReplaceText() {
    if (StringKey >= 0) text = GameTableManager::GetText(StringKey);
}

void UICustomLabel::OnCreated() {
    UILocailLabel::OnCreated();
    ReplaceText();
}

void UICustomLabel::ChangeLanguage() {
    UILocailLabel::ChangeLanguage();
    ReplaceText();
}

}  // namespace game
