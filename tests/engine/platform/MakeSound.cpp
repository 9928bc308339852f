#include "engine/platform/MakeSound.h"

#include <gtest/gtest.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <vector>

namespace engine {
namespace {

// A file in memory, as the library writes it.
struct SoundOutput {
    std::string bytes;
    std::size_t position = 0;

    static SoundOutput& Of(void* output) { return *static_cast<SoundOutput*>(output); }
    static sf_count_t Size(void* output) { return static_cast<sf_count_t>(Of(output).bytes.size()); }
    static sf_count_t Tell(void* output) { return static_cast<sf_count_t>(Of(output).position); }
    static sf_count_t Seek(sf_count_t offset, int from, void* output) {
        const sf_count_t origin = from == SEEK_SET ? 0 : from == SEEK_CUR ? Tell(output) : Size(output);
        Of(output).position = static_cast<std::size_t>(origin + offset);
        return Tell(output);
    }
    static sf_count_t Read(void* target, sf_count_t count, void* output) {
        const std::string_view rest = std::string_view(Of(output).bytes).substr(Of(output).position);
        const std::size_t size = rest.copy(static_cast<char*>(target), static_cast<std::size_t>(count));
        Of(output).position += size;
        return static_cast<sf_count_t>(size);
    }
    static sf_count_t Write(const void* source, sf_count_t count, void* output) {
        auto& [bytes, position] = Of(output);
        bytes.resize(std::max(bytes.size(), position + static_cast<std::size_t>(count)));
        std::memcpy(bytes.data() + position, source, static_cast<std::size_t>(count));
        position += static_cast<std::size_t>(count);
        return count;
    }
};

int FormatOf(std::string_view extension) {
    return extension == "ogg"    ? SF_FORMAT_OGG | SF_FORMAT_VORBIS
           : extension == "flac" ? SF_FORMAT_FLAC | SF_FORMAT_PCM_16
           : extension == "mp3"  ? SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III
                                 : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
}

}  // namespace

std::string MakeSoundFile(float seconds, std::string_view extension) {
    constexpr int kRate = 8000;
    std::vector<float> samples(static_cast<std::size_t>(std::lround(seconds * kRate)));
    for (std::size_t i = 0; i < samples.size(); ++i)
        samples[i] = 0.25f * std::sin(static_cast<float>(i) * 0.3f);
    SoundOutput output;
    SF_VIRTUAL_IO access{SoundOutput::Size, SoundOutput::Seek, SoundOutput::Read, SoundOutput::Write,
                         SoundOutput::Tell};
    SF_INFO info{.frames = 0,
                 .samplerate = kRate,
                 .channels = 1,
                 .format = FormatOf(extension),
                 .sections = 0,
                 .seekable = 1};
    SNDFILE* file = sf_open_virtual(&access, SFM_WRITE, &info, &output);
    EXPECT_TRUE(file) << sf_strerror(nullptr);
    const auto count = static_cast<sf_count_t>(samples.size());
    EXPECT_EQ(sf_writef_float(file, samples.data(), count), count);
    sf_close(file);
    return std::move(output.bytes);
}

std::shared_ptr<const AudioClip> MakeClip(std::string name, float seconds) {
    auto clip = std::make_shared<AudioClip>();
    EXPECT_FALSE(AudioClip::Read(MakeSoundFile(seconds), std::move(name), *clip));
    return clip;
}

}  // namespace engine
