#include "game/ui/events/UIEventRouletteTicketPopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/player/events/RouletteEvent.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventRouletteTicketPopup> kClass;

}  // namespace

UIEventTicketPopup::Tickets UIEventRouletteTicketPopup::GetTickets(const EventApiData& eventData) const {
    return {EventSettings().eRouletteRequire, GetEventValue(&eventData, RouletteCell::kStages),
            GetEventValue(&eventData, RouletteCell::kTickets)};
}

bool UIEventRouletteTicketPopup::Receive(int ticket) {
    EventRouletteAddMsg message;
    message.roulette = static_cast<std::int16_t>(ticket);
    return MessageExtention::Send(message);
}

}  // namespace game
