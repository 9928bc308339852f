#pragma once

#include <typeinfo>

namespace game {

// The base of scenes, skill steps and whatever else is entered and left. It is entered at most once until it
// is left: a class that overrides OnEnter or OnExit calls the base first and goes on only if that was true.
class FsmState {
  public:
    virtual ~FsmState() = default;

    virtual bool IsEnter() const { return isEnter; }
    virtual const std::type_info& GetRTTI() const { return typeid(*this); }
    virtual bool OnEnter();
    virtual bool OnExit();
    virtual void OnOverride() { isSuspended = true; }  // another state was put over this one
    virtual void OnPause() { isSuspended = true; }     // the application was paused
    virtual void OnResume() { isSuspended = false; }
    virtual bool Update() { return true; }  // once a frame

    bool isSuspended = false;

  private:
    bool isEnter = false;
};

}  // namespace game
