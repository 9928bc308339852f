#include "game/player/EventKind.h"

#include <utility>

namespace game {
namespace {

std::map<LimitedEvent, EventRules>& Listed() {
    static std::map<LimitedEvent, EventRules> rules;
    return rules;
}

}  // namespace

EventKind::EventKind(LimitedEvent kind, EventRules rules) {
    Listed().emplace(kind, std::move(rules));
}

const std::map<LimitedEvent, EventRules>& EventKind::All() {
    return Listed();
}

const EventRules& EventKind::RulesOf(LimitedEvent kind) {
    static const EventRules kNone;
    const auto found = All().find(kind);
    return found != All().end() ? found->second : kNone;
}

}  // namespace game
