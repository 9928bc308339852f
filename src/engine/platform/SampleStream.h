#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace engine {

// Samples in the order in which they are heard. Read on the sound's own thread.
class SampleStream {
  public:
    virtual ~SampleStream() = default;

    // The next samples; fewer than asked for only at the end.
    virtual std::vector<std::int16_t> Read(std::size_t frameCount) = 0;
    virtual void Rewind() = 0;

    // Known from the beginning.
    virtual int Channels() const = 0;  // 1 or 2
    virtual int Rate() const = 0;
};

}  // namespace engine
