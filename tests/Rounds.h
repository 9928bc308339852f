#pragma once

#include <cstdlib>

// How often a test by chance is repeated: as often as FIGWICK_ROUNDS says, for long runs, else `usual`.
inline int Rounds(int usual) {
    const char* wanted = std::getenv("FIGWICK_ROUNDS");
    return wanted ? std::atoi(wanted) : usual;
}
