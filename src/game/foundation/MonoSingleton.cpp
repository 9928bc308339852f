#include "game/foundation/MonoSingleton.h"

namespace game {

engine::Routine CallAfter(engine::Wait wait, engine::Callback callback) {
    co_await wait;
    callback();
}

engine::Routine CallWhen(engine::Function<bool()> condition, engine::Callback callback) {
    co_await engine::Until(std::move(condition));
    callback();
}

}  // namespace game
