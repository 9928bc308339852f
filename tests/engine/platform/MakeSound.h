#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/platform/Sound.h"

namespace engine {

// A file with a tone: wav, ogg, flac or mp3.
std::string MakeSoundFile(float seconds, std::string_view extension = "wav");
std::shared_ptr<const AudioClip> MakeClip(std::string name, float seconds);

}  // namespace engine
