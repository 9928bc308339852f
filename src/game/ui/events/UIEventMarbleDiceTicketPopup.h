#pragma once

#include "game/ui/events/UIEventTicketPopup.h"

namespace game {

// Bees sent out in stages earn more dice for the dice trail.
class UIEventMarbleDiceTicketPopup final : public UIEventTicketPopup {
  public:
    DESCRIBE(UIEventMarbleDiceTicketPopup, UIEventTicketPopup)

    UIEventMarbleDiceTicketPopup() : UIEventTicketPopup(LimitedEvent::MARBLE) {}

  protected:
    Tickets GetTickets(const EventApiData& eventData) const override;
    bool Receive(int ticket) override;
};

}  // namespace game
