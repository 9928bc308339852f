#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/Error.h"
#include "engine/platform/SampleStream.h"

struct sf_private_tag;

namespace engine {

// Decodes a sound file that lies in memory.
class SoundFile final : public SampleStream {
  public:
    // The bytes must outlive it.
    Error Open(std::string_view bytes);
    SoundFile() = default;
    ~SoundFile() override;
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    int Channels() const override { return mChannels; }
    int Rate() const override { return mRate; }
    std::size_t FrameCount() const { return mFrameCount; }
    float Length() const { return static_cast<float>(mFrameCount) / static_cast<float>(mRate); }

    std::vector<std::int16_t> Read(std::size_t frameCount) override;
    void Rewind() override;

  private:
    struct Access;

    std::string_view mBytes;
    std::size_t mPosition = 0;
    sf_private_tag* mFile = nullptr;
    int mChannels = 1, mRate = 1;
    std::size_t mFrameCount = 0;
};

}  // namespace engine
