#include "game/flow/MessageHandlers.h"

#include <unordered_map>

namespace game {
namespace {

std::unordered_map<std::type_index, MessageHandlers::Handler>& All() {
    static std::unordered_map<std::type_index, MessageHandlers::Handler> handlers;
    return handlers;
}

}  // namespace

MessageHandlers::MessageHandlers(std::initializer_list<std::pair<std::type_index, Handler>> handlers) {
    All().insert(handlers.begin(), handlers.end());
}

bool MessageHandlers::Dispatch(const IMessage& message) {
    const auto found = All().find(typeid(message));
    return found != All().end() && found->second(message);
}

}  // namespace game
