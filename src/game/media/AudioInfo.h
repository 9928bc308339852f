#pragma once

#include "engine/core/SceneObject.h"
#include "engine/platform/AudioSource.h"

namespace game {

// An audio source whose volume is the player's choice times the factor of the row that it plays.
class AudioInfo final : public engine::Component {
  public:
    DESCRIBE(AudioInfo, engine::Component)

    void SetDataVolume(float volume) { mDataVolume = volume; }
    void SetVolume(float volume) { mAudio->SetVolume(mDataVolume * volume); }
    float GetVolume() const { return mDataVolume == 0 ? 0 : mAudio->Volume() / mDataVolume; }
    const engine::AudioClip* GetAudioClip() const { return mAudio->clip.get(); }

    engine::AudioSource& Audio() const { return *mAudio; }

    bool isCounted = false;  // among the plays in progress

  protected:
    void OnCreated() override { mAudio = &Object().GetOrAddComponent<engine::AudioSource>(); }

  private:
    engine::AudioSource* mAudio = nullptr;
    float mDataVolume = 1;
};

}  // namespace game
