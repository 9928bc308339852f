#pragma once

#include <cstdint>
#include <cstdio>
#include <cstdlib>

// Plays one seed after the other. `./test` plays a few; `tools/bench soak` says how many, and where to begin.
template <class Play>
void Soak(std::uint64_t usualCount, Play&& play) {
    const auto wanted = [](const char* name, std::uint64_t usual) {
        const char* text = std::getenv(name);
        return text ? std::strtoull(text, nullptr, 10) : usual;
    };
    const std::uint64_t first = wanted("SOAK_FROM", 1);
    const std::uint64_t end = first + wanted("SOAK_RUNS", usualCount);
    for (std::uint64_t seed = first; seed != end; ++seed) {
        // A fault found by the sanitizers ends the program: this says where to begin again.
        if (std::getenv("SOAK_RUNS") && seed % 100 == 0)
            std::fprintf(stderr, "\rseed %ju ", std::uintmax_t{seed});
        play(seed);
        if (testing::Test::HasFailure()) break;
    }
}
