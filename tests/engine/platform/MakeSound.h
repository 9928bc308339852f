#pragma once

#include <memory>
#include <string>

#include "engine/platform/Sound.h"

namespace engine {

std::string MakeSoundFile(float seconds);  // a wav with a tone
std::shared_ptr<const AudioClip> MakeClip(std::string name, float seconds);

}  // namespace engine
