#include "engine/platform/AudioSource.h"

#include <utility>

#include "engine/core/DescribeClasses.h"

namespace engine {
namespace {

const DescribedClasses<AudioSource> kSoundClasses;

}  // namespace

void AudioSource::Play() {
    Stop();
    if (clip && IsActive() && SoundDevice::Exists()) mVoice = SoundDevice::Get().Start(clip, mVolume, loops);
}

void AudioSource::Stop() {
    mIsPaused = false;
    const SoundDevice::Voice voice = std::exchange(mVoice, 0);
    if (voice && SoundDevice::Exists()) SoundDevice::Get().Stop(voice);
}

void AudioSource::SetPaused(bool isPaused) {
    if (!mVoice || !SoundDevice::Exists()) return;
    mIsPaused = isPaused;
    SoundDevice::Get().SetPaused(mVoice, isPaused);
}

bool AudioSource::IsOver() const {
    return !mVoice || !SoundDevice::Exists() || SoundDevice::Get().IsOver(mVoice);
}

void AudioSource::SetVolume(float volume) {
    mVolume = volume;
    if (mVoice && SoundDevice::Exists()) SoundDevice::Get().SetVolume(mVoice, volume);
}

float AudioSource::Time() const {
    return mVoice && SoundDevice::Exists() ? SoundDevice::Get().Position(mVoice) : 0;
}

}  // namespace engine
