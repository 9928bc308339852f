#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Service.h"

struct _SDL_Haptic;

namespace engine {

ENUM(HapticTypes, Selection, Success, Warning, Failure, LightImpact, MediumImpact, HeavyImpact)

// Short patterns that the player feels in the hand.
class Haptics : public Service<Haptics> {
  public:
    virtual ~Haptics() = default;

    virtual void Prepare() {}  // once, before the first pattern
    virtual void Release() {}
    virtual void Play(HapticTypes pattern) = 0;
    virtual void Vibrate() = 0;
};

// The vibrator that SDL finds; without one nothing happens.
class SdlHaptics final : public Haptics {
  public:
    ~SdlHaptics() override { Release(); }

    void Prepare() override;
    void Release() override;
    void Play(HapticTypes pattern) override;
    void Vibrate() override { Pulse(1, 400); }

  private:
    void Pulse(float strength, unsigned milliseconds);

    _SDL_Haptic* mDevice = nullptr;
};

}  // namespace engine
