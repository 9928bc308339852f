#include "gallery/Menu.h"

#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/Files.h"
#include "game/ui/framework/UIWindowDialogCommon.h"

namespace {

const engine::DescribedClasses<Menu> kClass;

}  // namespace

void Menu::OnClickShow(engine::SceneObject* button) {
    const std::string& name = button->Name();
    const std::optional<std::string> text = engine::Files::Get().Load(FIGWICK_GALLERY "/" + name + ".prefab");
    if (text) engine::Template::Compile(*text, name)->Create(Object().Parent()).SetActive(true);
}

void Menu::OnClickDialog() {
    game::UIWindowDialogCommon::SystemMessageOpen(game::DialogButtonOptionType::EdgeAndButtonTwo, 100000089,
                                                  {});
}

void Menu::OnClickQuestion() {
    game::UIWindowDialogCommon::Open(game::DialogButtonOptionType::EdgeAndButtonOne, "Take the name Biscuit?",
                                     "Your friends will see it at once.", {});
}
