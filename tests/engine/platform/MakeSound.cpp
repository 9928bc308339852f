#include "engine/platform/MakeSound.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdint>
#include <cstring>

namespace engine {

std::string MakeSoundFile(float seconds) {
    constexpr std::uint32_t kRate = 8000;
    const auto count = static_cast<std::uint32_t>(std::lround(seconds * kRate));
    struct Header {
        char riff[4]{'R', 'I', 'F', 'F'};
        std::uint32_t size;
        char wave[8]{'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        std::uint32_t formatSize = 16;
        std::uint16_t format = 1, channels = 1;
        std::uint32_t rate = kRate, byteRate = kRate * 2;
        std::uint16_t frameSize = 2, bits = 16;
        char data[4]{'d', 'a', 't', 'a'};
        std::uint32_t dataSize;
    } header{.size = 36 + count * 2, .dataSize = count * 2};
    std::string file(sizeof header + count * 2, '\0');
    std::memcpy(file.data(), &header, sizeof header);
    for (std::uint32_t i = 0; i < count; ++i) {
        const auto sample = static_cast<std::int16_t>(8000 * std::sin(static_cast<float>(i) * 0.3f));
        std::memcpy(file.data() + sizeof header + i * 2, &sample, 2);
    }
    return file;
}

std::shared_ptr<const AudioClip> MakeClip(std::string name, float seconds) {
    auto clip = std::make_shared<AudioClip>();
    EXPECT_FALSE(AudioClip::Read(MakeSoundFile(seconds), std::move(name), *clip));
    return clip;
}

}  // namespace engine
