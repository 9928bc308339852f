#include "game/ui/collection/UIWindowLobbyCollect.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/render/Texture.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowLobbyCollect> kClass;

}  // namespace

void UIWindowLobbyCollect::SetInitCallback(engine::Callback callback) {
    StartRoutine(CallWhenSeen(std::move(callback)));
}

engine::Routine UIWindowLobbyCollect::CallWhenSeen(engine::Callback callback) {
    do co_await engine::NextFrame();
    while (!engine::Texture::AreAllDecoded());
    callback();
}

}  // namespace game
