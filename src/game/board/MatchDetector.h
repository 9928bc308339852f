#pragma once

#include <vector>

#include "game/board/Match.h"

namespace game {

class PuzzleBoard;

// Finds the matches of one kind of shape.
class MatchDetector {
  public:
    virtual ~MatchDetector() = default;
    virtual std::vector<Match> DetectMatches(const PuzzleBoard& board) const = 0;
};

}  // namespace game
