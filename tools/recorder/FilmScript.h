#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Error.h"

namespace recorder {

// The script of a short film for the help: what a finger does, and the level on which it does it.
//
//     // Four in a row make a line cracker, and a touch sets it off.
//     drag: 2,0 2,1
//     tap: 2,1
//
//     colors: red, green, blue, orange
//     goal: 90 red
//     board:
//     …
//
// Each touch waits until the board rests. A cell is written as its column and row, from 0.
struct FilmScript {
    struct Cell {
        int x = 0, y = 0;
        bool operator==(const Cell&) const = default;
    };
    struct Touch {
        Cell from, to;  // the same one: a tap
    };
    std::vector<Touch> touches;
    std::string level;

    engine::Error Read(std::string_view text);
};

}  // namespace recorder
