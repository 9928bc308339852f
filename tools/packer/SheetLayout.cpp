#include "packer/SheetLayout.h"

#include <algorithm>
#include <limits>
#include <numeric>

namespace packer {
namespace {

// The upper edge of what has been placed: levels from left to right that fill the page's width.
class Skyline {
  public:
    Skyline(int width, int maxHeight) : mMaxHeight(maxHeight), mLevels{{0, width, 0}} {}

    // At the lowest place, and there as far left as possible. False if the page is full.
    bool Place(Box& box) {
        std::size_t best = mLevels.size();
        int bestY = mMaxHeight - box.height + 1;
        for (std::size_t i = 0; i < mLevels.size(); ++i) {
            const int y = HeightOver(i, box.width);
            if (y < bestY) {
                bestY = y;
                best = i;
            }
        }
        if (best == mLevels.size()) return false;
        box.x = mLevels[best].x;
        box.y = bestY;
        Raise(best, {box.x, box.width, box.y + box.height});
        return true;
    }

  private:
    struct Level {
        int x, width, y;
    };

    // How high a box lies that begins at a level.
    int HeightOver(std::size_t first, int width) const {
        int y = 0;
        for (std::size_t i = first; width > 0; ++i) {
            if (i == mLevels.size()) return std::numeric_limits<int>::max();
            y = std::max(y, mLevels[i].y);
            width -= mLevels[i].width;
        }
        return y;
    }

    void Raise(std::size_t first, Level level) {
        auto covered = mLevels.begin() + static_cast<std::ptrdiff_t>(first);
        const int end = level.x + level.width;
        while (covered != mLevels.end() && covered->x + covered->width <= end)
            covered = mLevels.erase(covered);
        if (covered != mLevels.end() && covered->x < end) {
            covered->width -= end - covered->x;
            covered->x = end;
        }
        mLevels.insert(covered, level);
    }

    int mMaxHeight;
    std::vector<Level> mLevels;
};

}  // namespace

Page PlaceBoxes(std::vector<Box>& boxes, int maxSize) {
    std::vector<std::size_t> highestFirst(boxes.size());
    std::iota(highestFirst.begin(), highestFirst.end(), 0);
    std::ranges::stable_sort(highestFirst, [&](std::size_t a, std::size_t b) {
        return boxes[a].height != boxes[b].height ? boxes[a].height > boxes[b].height
                                                  : boxes[a].width > boxes[b].width;
    });

    for (int width = std::min(64, maxSize); width <= maxSize; width *= 2) {
        Skyline skyline(width, width);
        if (!std::ranges::all_of(highestFirst, [&](std::size_t i) { return skyline.Place(boxes[i]); }))
            continue;
        int height = 0;
        for (const Box& box : boxes) height = std::max(height, box.y + box.height);
        return {width, height};
    }
    return {};
}

}  // namespace packer
