#pragma once

#include "game/ui/events/UIEventTicketPopup.h"

namespace game {

// Stages played earn more spins of the lucky wheel.
class UIEventRouletteTicketPopup final : public UIEventTicketPopup {
  public:
    DESCRIBE(UIEventRouletteTicketPopup, UIEventTicketPopup)

    UIEventRouletteTicketPopup() : UIEventTicketPopup(LimitedEvent::ROULETTE) {}

  protected:
    Tickets GetTickets(const EventApiData& eventData) const override;
    bool Receive(int ticket) override;
};

}  // namespace game
