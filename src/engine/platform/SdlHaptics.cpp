#include <SDL.h>

#include "engine/platform/Haptics.h"

namespace engine {

void SdlHaptics::Prepare() {
    if (mDevice || SDL_InitSubSystem(SDL_INIT_HAPTIC) != 0) return;
    mDevice = SDL_HapticOpen(0);
    if (!mDevice) return SDL_QuitSubSystem(SDL_INIT_HAPTIC);
    if (SDL_HapticRumbleInit(mDevice) != 0) Release();
}

void SdlHaptics::Release() {
    if (!mDevice) return;
    SDL_HapticClose(mDevice);
    mDevice = nullptr;
    SDL_QuitSubSystem(SDL_INIT_HAPTIC);
}

void SdlHaptics::Play(HapticTypes pattern) {
    switch (pattern) {
        case HapticTypes::Selection: return Pulse(0.3f, 8);
        case HapticTypes::LightImpact: return Pulse(0.4f, 15);
        case HapticTypes::MediumImpact: return Pulse(0.6f, 20);
        case HapticTypes::HeavyImpact: return Pulse(1, 30);
        case HapticTypes::Success: return Pulse(0.6f, 40);
        case HapticTypes::Warning: return Pulse(0.7f, 60);
        case HapticTypes::Failure: return Pulse(0.9f, 90);
    }
}

void SdlHaptics::Pulse(float strength, unsigned milliseconds) {
    if (mDevice) SDL_HapticRumblePlay(mDevice, strength, milliseconds);
}

}  // namespace engine
