#pragma once

#include "game/net/records/EventRecords.h"
#include "game/windows/UIWindowCache.h"

namespace game {

// The base of every timed event's window.
class UIEventBasePopup : public UIWindowCache {
  public:
    DESCRIBE(UIEventBasePopup, UIWindowCache)
    DESCRIBE_METHODS(OnClose)

    // What the server has planned, and how far the player is; nothing: he hasn't begun.
    virtual void SetEventData(const EventMasterData* /*masterData*/, const EventApiData* /*eventdata*/) {}
    virtual void OnClose() { Close(); }
    bool OnKeyEscapeExcute() override {
        OnClose();
        return true;
    }
    bool IsKeyEscapeExcute() const override { return true; }
};

}  // namespace game
