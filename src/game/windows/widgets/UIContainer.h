#pragma once

namespace engine {
class Panel;
class Widget;
}  // namespace engine

// Finds panels and widgets again by the id of their object, for code that can only keep that id.
namespace game::UIContainer {

void Connect(engine::Panel& panel);
void Disconnect(engine::Panel& panel);
engine::Panel* GetPanel(int instanceID);

void Connect(engine::Widget& widget);  // an object that is known keeps the widget it has
void Disconnect(engine::Widget& widget);
engine::Widget* GetWidget(int instanceID);

}  // namespace game::UIContainer
