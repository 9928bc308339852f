#include "game/board/BoardHost.h"

namespace game {
namespace {

BoardHost nobody;
BoardHost* current = &nobody;

}  // namespace

BoardHost& BoardHost::Get() {
    return *current;
}

void BoardHost::Set(BoardHost* host) {
    current = host ? host : &nobody;
}

}  // namespace game
