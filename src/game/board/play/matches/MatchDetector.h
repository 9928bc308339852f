#pragma once

#include <limits>
#include <span>
#include <vector>

#include "game/board/play/matches/Match.h"
#include "game/board/play/matches/MatchField.h"

namespace game {

// Finds the matches of one kind, in the order of its scan. A detector minds only its own matches: those of
// others may share blocks with them, and the board settles that.
class MatchDetector {
  public:
    virtual ~MatchDetector() = default;
    virtual std::vector<Match> DetectMatches(const MatchField& board) const = 0;
    // A quick look that spares the scan.
    virtual bool MayFind(const MatchField::Shapes& /*onBoard*/) const { return true; }
};

// --- Lines of three and more

class LineMatchDetector : public MatchDetector {
  public:
    std::vector<Match> DetectMatches(const MatchField& board) const override;
    bool MayFind(const MatchField::Shapes& onBoard) const override {
        return mType == BlockMatchType::Horizontal ? onBoard.row : onBoard.column;
    }

  protected:
    explicit LineMatchDetector(BlockMatchType type, int longest = 5) : mType(type), mLongest(longest) {}
    virtual void Finish(Match& match) const { match.EnsureMatchBlock(); }

  private:
    BlockMatchType mType;
    int mLongest;  // cuts longer runs; the rest is looked at anew
};

class HorizontalSpecialMatchDetector final : public LineMatchDetector {
  public:
    HorizontalSpecialMatchDetector() : LineMatchDetector(BlockMatchType::Horizontal) {}
};
class VerticalSpecialMatchDetector final : public LineMatchDetector {
  public:
    VerticalSpecialMatchDetector() : LineMatchDetector(BlockMatchType::Vertical) {}
};

// Runs of any length, and nothing happens to their blocks: for a look at a board that is laid out anew.
class RegenMatchDetector : public LineMatchDetector {
  protected:
    explicit RegenMatchDetector(BlockMatchType type)
        : LineMatchDetector(type, std::numeric_limits<int>::max()) {}
    void Finish(Match& match) const override { match.FindMatchBlock(); }
};
class HorizontalRegenMatchDetector final : public RegenMatchDetector {
  public:
    HorizontalRegenMatchDetector() : RegenMatchDetector(BlockMatchType::Horizontal) {}
    std::vector<Match> DetectMatches(const MatchField& board) const override;  // in colours of the level
};
class VerticalRegenMatchDetector final : public RegenMatchDetector {
  public:
    VerticalRegenMatchDetector() : RegenMatchDetector(BlockMatchType::Vertical) {}
};

// --- Two special blocks side by side that make another one

class SwapSpecialMatchDetector final : public MatchDetector {
  public:
    std::vector<Match> DetectMatches(const MatchField& board) const override;
};

// --- Shapes

struct MatchCell {
    int x, y;
};

// One way in which the blocks of a shape may lie around its first one.
struct MatchShape {
    std::span<const MatchCell> cells;
    MatchCell center;
};

class ShapeMatchDetector : public MatchDetector {
  public:
    std::vector<Match> DetectMatches(const MatchField& board) const override;
    bool MayFind(const MatchField::Shapes& onBoard) const override {
        return mType == BlockMatchType::Square ? onBoard.square : onBoard.row && onBoard.column;
    }

  protected:
    ShapeMatchDetector(BlockMatchType type, int count, std::span<const MatchShape> shapes)
        : mType(type), mCount(count), mShapes(shapes) {}

  private:
    BlockMatchType mType;
    int mCount;  // of blocks in a row and in a column
    std::span<const MatchShape> mShapes;
};

class TshapedSpecialMatchDetector final : public ShapeMatchDetector {
  public:
    TshapedSpecialMatchDetector();
};
class LshapedSpecialMatchDetector final : public ShapeMatchDetector {
  public:
    LshapedSpecialMatchDetector();
};
class CrossSpecialMatchDetector final : public ShapeMatchDetector {
  public:
    CrossSpecialMatchDetector();
};
class SquareSpecialMatchDetector final : public ShapeMatchDetector {
  public:
    SquareSpecialMatchDetector();
};

}  // namespace game
