#include "engine/widgets/Toggle.h"

#include "engine/core/Describe.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Panel.h"

namespace engine {
namespace {

// The window that an object belongs to.
SceneObject& WindowOf(SceneObject& object) {
    SceneObject* window = &object.Root();
    for (SceneObject* above = &object; above; above = above->Parent()) {
        if (above->GetComponent<Panel>()) window = above;
    }
    return *window;
}

}  // namespace

Toggle* Toggle::sCurrent = nullptr;

void Toggle::OnClick() {
    if (group == 0 || !isOn) Set(!isOn);
}

void Toggle::Set(bool value, bool silently) {
    if (value == isOn) return;
    const Ref<Toggle> self = this;
    if (value && group != 0) {
        std::vector<Ref<Toggle>> others;
        for (Toggle* other : WindowOf(Object()).GetComponentsInChildren<Toggle>(true)) {
            if (other != this && other->group == group && other->isOn) others.push_back(other);
        }
        for (const Ref<Toggle>& other : others) {
            if (other) other->Change(false, silently);
        }
    }
    if (self) Change(value, silently);
}

void Toggle::Change(bool value, bool silently) {
    isOn = value;
    Show();
    if (silently) return;
    const Ref<Toggle> self = this;
    Toggle* const before = std::exchange(sCurrent, this);
    if (!change.empty()) CallMethodUpwards(Object(), change, &Object());
    if (self) onChange.Call();
    sCurrent = before;
}

void Toggle::Show() {
    if (on) on->SetActive(isOn);
    if (off) off->SetActive(!isOn);
}

}  // namespace engine
