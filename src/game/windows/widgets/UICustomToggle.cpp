#include "game/windows/widgets/UICustomToggle.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<TargetWidget, UICustomToggle> kClasses;

}  // namespace

void UICustomToggle::Set(bool state) {
    for (const TargetWidget& target : mWidgetList) {
        if (target.mWidget) target.mWidget->color = state ? target.mActiveColor : target.mDefaultColor;
    }
}

void UICustomToggle::ReplaceWidget(const std::vector<engine::Widget*>& widgets) {
    mWidgetList.clear();
    for (engine::Widget* widget : widgets) {
        if (widget) mWidgetList.push_back({widget, widget->color, mGlobalColor});
    }
}

}  // namespace game
