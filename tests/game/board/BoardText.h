#pragma once

#include <string>

#include "game/board/level/LevelText.h"

namespace game {

class PuzzleTileGrid;

// The board as it is now, as the lines of a map that a level could hold.
std::string WriteBoard(const PuzzleTileGrid& grid, const BlockLetters& letters = {});

}  // namespace game
