#include "engine/widgets/Layout.h"

#include <algorithm>
#include <vector>

#include "engine/core/SceneObject.h"
#include "engine/widgets/UISystem.h"

namespace engine {
namespace {

constexpr int kDeepest = 10000;

std::vector<Layout*>& Layouts() {
    static std::vector<Layout*> layouts;
    return layouts;
}

int DepthOf(const SceneObject& object) {
    int depth = 0;
    for (const SceneObject* above = object.Parent(); above; above = above->Parent()) ++depth;
    return depth;
}

}  // namespace

Layout::Layout(const Component& self, Turn turn) : mSelf(self), mTurn(turn) {
    Layouts().push_back(this);
    UISystem::Get();
}

Layout::~Layout() {
    std::erase(Layouts(), this);
}

int Layout::Order() const {
    const int depth = DepthOf(mSelf.Object());
    return static_cast<int>(mTurn) * kDeepest + (mTurn == Turn::Tables ? kDeepest - 1 - depth : depth);
}

void Layout::ArrangeAll() {
    struct Due {
        int order;
        Layout* layout;
    };
    static std::vector<Due> due;  // kept for its memory
    due.clear();
    for (Layout* layout : Layouts()) {
        if (layout->mSelf.IsActive()) due.push_back({layout->Order(), layout});
    }
    std::ranges::stable_sort(due, {}, &Due::order);
    for (const Due& one : due) {
        if (one.layout->mSelf.IsActive()) one.layout->Arrange();
    }
}

}  // namespace engine
