#pragma once

#include <gtest/gtest.h>

#include "engine/core/Runtime.h"
#include "engine/platform/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UICamera.h"
#include "engine/widgets/UIRoot.h"
#include "engine/widgets/Widget.h"

namespace engine {

// A screen of the design's size with one window on it, and a finger. Places are design units from the middle.
struct WidgetTest : testing::Test {
    SceneObject& Add(SceneObject& parent, std::string name, Vector2 place, Vector2 size) {
        SceneObject& object = SceneObject::Create(std::move(name), &parent);
        object.SetLayer(parent.Layer());
        object.SetLocalPosition({place.x, place.y, 0});
        object.AddComponent<Widget>().size = size;
        return object;
    }
    SceneObject& AddWindow(std::string name = "window") {
        SceneObject& object = SceneObject::Create(std::move(name), &root.LayerRoot(0));
        object.SetLayer(object.Parent()->Layer());
        object.AddComponent<Panel>();
        return object;
    }

    static Vector2 Pixel(Vector2 place) { return place + UIRoot::kDesignSize * 0.5f; }
    void Press(Vector2 place) {
        Do([&](Input& input) { input.Press(Pixel(place)); });
    }
    void Move(Vector2 place) {
        Do([&](Input& input) { input.Move(Pixel(place)); });
    }
    void Release(Vector2 place) {
        Do([&](Input& input) { input.Release(Pixel(place)); });
    }
    void Tap(Vector2 place) {
        Press(place);
        Release(place);
    }
    void Finger(InputEvent::Kind kind, Vector2 place, int finger) {
        Do([&](Input& input) { input.Handle({kind, Pixel(place), finger}); });
    }
    template <class Act>
    void Do(Act&& act) {
        act(Input::Get());
        runtime.RunFrame();
    }

    Runtime runtime;
    NullWindow screen{UIRoot::kDesignSize};
    UIRoot& root = UIRoot::Create();
    SceneObject& window = AddWindow();
};

}  // namespace engine
