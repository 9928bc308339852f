#include "engine/core/Random.h"

namespace engine {
namespace {

// Spreads a small seed over all bits (the finisher of a 64-bit hash).
std::uint64_t Spread(std::uint64_t value) {
    value += 0x9E3779B97F4A7C15u;
    value = (value ^ (value >> 30)) * 0xBF58476D1CE4E5B9u;
    value = (value ^ (value >> 27)) * 0x94D049BB133111EBu;
    return value ^ (value >> 31);
}

}  // namespace

// A permuted congruential generator: 64 bits of state, 32 bits a draw.
std::uint32_t Random::Stream::Next() {
    const std::uint64_t old = state;
    state = old * 6364136223846793005u + 1442695040888963407u;
    const auto mixed = static_cast<std::uint32_t>(((old >> 18) ^ old) >> 27);
    const auto turn = static_cast<std::uint32_t>(old >> 59);
    return (mixed >> turn) | (mixed << ((32 - turn) & 31));
}

std::uint32_t Random::Stream::Below(std::uint32_t bound) {
    return static_cast<std::uint32_t>((std::uint64_t{Next()} * bound) >> 32);
}

void Random::Seed(std::uint64_t seed) {
    mGame.state = Spread(seed);
    mShuffle.state = Spread(~seed);
}

int Random::Range(int from, int to) {
    if (to <= from) return from;
    const auto span = static_cast<std::uint32_t>(static_cast<std::int64_t>(to) - from);
    return static_cast<int>(from + static_cast<std::int64_t>(mGame.Below(span)));
}

float Random::Range(float from, float to) {
    const double fraction = mGame.Next() / 4294967295.0;
    return static_cast<float>(from + (static_cast<double>(to) - from) * fraction);
}

}  // namespace engine
