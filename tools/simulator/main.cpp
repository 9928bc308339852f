#include <cstdio>

#include "simulator/JudgeStages.h"

int main(int count, char** arguments) {
    const auto options = game::ReadOptions({arguments + 1, static_cast<std::size_t>(count - 1)});
    if (!options) {
        std::fprintf(stderr, "%s", game::kUsage);
        return 2;
    }
    return game::JudgeStages(*options) ? 0 : 1;
}
