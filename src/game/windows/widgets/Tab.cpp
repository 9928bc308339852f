#include "game/windows/widgets/Tab.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"

namespace game {
namespace {

const engine::DescribedClasses<Tab> kClass;

}  // namespace

void Tab::OnCreated() {
    onChange.Add([this] { ShowPage(); });
    ShowPage();
}

void Tab::ShowPage() {
    if (mPage) mPage->SetActive(isOn);
}

}  // namespace game
