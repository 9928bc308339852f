#pragma once

#include "engine/core/Ref.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/CallbackList.h"

namespace engine {

class ScrollView;

// On the parent of what a scroll view shows: lets it come to rest with one of the children in its middle.
class CenterOnChild : public Component {
  public:
    float springStrength = 8;
    float nextPageThreshold = 0;  // a swipe that is longer, in pixels, goes on to the next child; 0: never
    DESCRIBE(CenterOnChild, Component, springStrength, nextPageThreshold)

    Handler<SceneObject*> onCenter;  // told which child comes to the middle

    SceneObject* CenteredObject() const { return mCentered.Get(); }
    void CenterOn(SceneObject& child);
    // On the active child that is nearest to the middle, with all the way that the view would still coast.
    virtual void Recenter();

  protected:
    void OnEnabled() override;
    ScrollView* FindView();
    SceneObject* NearestTo(Vector3 worldPoint) const;
    // Along the way in which the view scrolls: how far the present touch went in all, in pixels.
    float SwipeLength() const;

  private:
    SceneObject* Neighbour(int step) const;

    Ref<ScrollView> mView;
    Ref<SceneObject> mCentered;
};

}  // namespace engine
