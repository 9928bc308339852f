#include "game/windows/widgets/UIRatioScreenStretch.h"

#include <cmath>
#include <type_traits>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UIRatioScreenStretch> kClass;

engine::SceneObject& ObjectOf(engine::SceneObject& object) {
    return object;
}
engine::SceneObject& ObjectOf(const engine::Component& component) {
    return component.Object();
}

void Clip(engine::Panel& panel, engine::Vector2 size, engine::Vector3 place) {
    panel.clipCenter = {};
    panel.clipSize = size;
    panel.SetClipOffset({});
    panel.Object().SetLocalPosition(place);
}

}  // namespace

template <class T>
std::vector<UIRatioScreenStretch::Initial> UIRatioScreenStretch::Record(
    const std::vector<engine::Ref<T>>& parts) {
    std::vector<Initial> initial;
    for (const engine::Ref<T>& part : parts) {
        Initial& one = initial.emplace_back();
        if (!part) continue;
        one.place = ObjectOf(*part).LocalPosition();
        if constexpr (std::is_same_v<T, engine::Panel>) one.size = part->clipSize;
        if constexpr (std::is_same_v<T, engine::Widget>) one.size = part->Size();
    }
    return initial;
}

void UIRatioScreenStretch::RecordAll() {
    mScroll = Record(mStrechScroll);
    mScrollHalfBottom = Record(mStrechScrollHalfBottom);
    mBottom = Record(mStrechBottom);
    mWidth = Record(mStrechWidht);
    mLeft = Record(mAnchorLeft);
    mRight = Record(mAnchorRight);
}

void UIRatioScreenStretch::PlayStrech() {
    PlayStrech(UIUtils::GetScreenSizeStretchValue());
}

void UIRatioScreenStretch::PlayStrech(engine::Vector2 more) {
    if (!std::exchange(isInitDatavalue, true)) RecordAll();
    const auto each = [](const auto& parts, const std::vector<Initial>& initial, const auto& stretch) {
        for (std::size_t i = 0; i < parts.size(); ++i) {
            if (parts[i]) stretch(*parts[i], initial[i]);
        }
    };
    each(mStrechScroll, mScroll, [&](engine::Panel& panel, const Initial& was) {
        Clip(panel, was.size + more * 2, was.place);
    });
    each(mStrechScrollHalfBottom, mScrollHalfBottom, [&](engine::Panel& panel, const Initial& was) {
        Clip(panel, {was.size.x + 2 * more.x, was.size.y + more.y},
             was.place - engine::Vector3{0, more.y / 2, 0});
    });
    each(mStrechBottom, mBottom, [&](engine::Widget& widget, const Initial& was) {
        widget.size = {std::ceil(was.size.x + 2 * more.x), std::ceil(was.size.y + more.y)};
    });
    each(mStrechWidht, mWidth, [&](engine::Widget& widget, const Initial& was) {
        widget.size.x = std::ceil(was.size.x + 2 * more.x);
    });
    each(mAnchorLeft, mLeft, [&](engine::SceneObject& object, const Initial& was) {
        object.SetLocalPosition(was.place - engine::Vector3{more.x, 0, 0});
    });
    each(mAnchorRight, mRight, [&](engine::SceneObject& object, const Initial& was) {
        object.SetLocalPosition(was.place + engine::Vector3{more.x, 0, 0});
    });
}

}  // namespace game
