#include "engine/platform/Sound.h"

#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/platform/OpenAlSound.h"
#include "engine/platform/SilentSound.h"

namespace engine {

std::unique_ptr<SoundDevice> SoundDevice::Open(Runtime& runtime) {
    if (auto sound = OpenAlSound::Open(runtime)) return sound;
    LogWarning("No sound card: the game is silent");
    return std::make_unique<SilentSound>(runtime.clock);
}

}  // namespace engine
