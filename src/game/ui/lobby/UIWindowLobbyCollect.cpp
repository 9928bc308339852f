#include "game/ui/lobby/UIWindowLobbyCollect.h"

#include <utility>

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowLobbyCollect> kClass;

}  // namespace

void UIWindowLobbyCollect::SetInitCallback(engine::Callback callback) {
    StartRoutine(CallWhenSeen(std::move(callback)));
}

engine::Routine UIWindowLobbyCollect::CallWhenSeen(engine::Callback callback) {
    co_await engine::NextFrame();
    callback();
}

}  // namespace game
