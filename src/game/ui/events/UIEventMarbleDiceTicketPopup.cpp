#include "game/ui/events/UIEventMarbleDiceTicketPopup.h"

#include "engine/core/DescribeClasses.h"
#include "game/player/events/MarbleEvent.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventMarbleDiceTicketPopup> kClass;

}  // namespace

UIEventTicketPopup::Tickets UIEventMarbleDiceTicketPopup::GetTickets(const EventApiData& eventData) const {
    return {MarbleTickets(), GetEventValue(&eventData, MarbleCell::kBlocks),
            GetEventValue(&eventData, MarbleCell::kTickets)};
}

bool UIEventMarbleDiceTicketPopup::Receive(int ticket) {
    EventMarbleAddMsg message;
    message.dice = static_cast<std::int16_t>(ticket);
    return MessageExtention::Send(message);
}

}  // namespace game
