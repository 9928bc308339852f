#include "game/tables/TableHost.h"

namespace game {
namespace {

TableHost newPlayer;
TableHost* current = &newPlayer;

}  // namespace

TableHost& TableHost::Get() {
    return *current;
}

void TableHost::Set(TableHost* host) {
    current = host ? host : &newPlayer;
}

}  // namespace game
