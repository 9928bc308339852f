#include "engine/platform/MakeFilm.h"

#include <cmath>
#include <stdexcept>

#include "recorder/FilmWriter.h"

namespace engine {
namespace {

constexpr std::size_t kRate = recorder::FilmWriter::kSoundRate;

std::vector<float> Tone(float seconds) {
    std::vector<float> samples(static_cast<std::size_t>(seconds * kRate));
    for (std::size_t i = 0; i < samples.size(); ++i) {
        if (i / kRate % 2 == 1) samples[i] = 0.3f * std::sin(static_cast<float>(i % 100) * 0.0628319f);
    }
    return samples;
}

}  // namespace

std::string MakeFilm(const std::vector<Image>& pictures, int perSecond, bool hasSound, bool isStreamed) {
    recorder::FilmWriter writer({.width = pictures.front().width,
                                 .height = pictures.front().height,
                                 .perSecond = perSecond,
                                 .hasSound = hasSound,
                                 .isStreamed = isStreamed});
    for (const Image& picture : pictures) writer.Add(picture);
    if (hasSound) writer.AddSound(Tone(static_cast<float>(pictures.size()) / static_cast<float>(perSecond)));
    std::string film;
    if (const Error error = writer.Finish(film)) throw std::runtime_error(error.text);
    return film;
}

}  // namespace engine
