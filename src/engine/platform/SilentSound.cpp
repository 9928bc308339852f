#include "engine/platform/SilentSound.h"

#include <cmath>

namespace engine {
namespace {

constexpr std::size_t kLongestHistory = 100;

}  // namespace

std::vector<const SilentSound::Played*> SilentSound::Sounding() const {
    std::vector<const Played*> sounding;
    for (const auto& [voice, played] : mVoices) {
        if (!HasEnded(played)) sounding.push_back(&played);
    }
    return sounding;
}

SoundDevice::Voice SilentSound::Start(std::shared_ptr<const AudioClip> clip, float volume, bool loops) {
    mHistory.push_back(clip->name);
    if (mHistory.size() > kLongestHistory) mHistory.pop_front();
    mVoices.emplace(++mLastVoice, Played{std::move(clip), volume, loops, false, mClock.RealTime()});
    return mLastVoice;
}

void SilentSound::SetPaused(Voice voice, bool isPaused) {
    const auto found = mVoices.find(voice);
    if (found == mVoices.end() || found->second.isPaused == isPaused) return;
    Played& played = found->second;
    played.isPaused = isPaused;
    if (isPaused) {
        played.pausedAt = mClock.RealTime();
    } else {
        played.start += mClock.RealTime() - played.pausedAt;
    }
}

void SilentSound::SetVolume(Voice voice, float volume) {
    if (const auto found = mVoices.find(voice); found != mVoices.end()) found->second.volume = volume;
}

Nanoseconds SilentSound::Elapsed(const Played& played) const {
    return (played.isPaused ? played.pausedAt : mClock.RealTime()) - played.start;
}

bool SilentSound::HasEnded(const Played& played) const {
    return !played.loops && Elapsed(played) >= FromSeconds(played.clip->length);
}

float SilentSound::Position(Voice voice) const {
    const auto found = mVoices.find(voice);
    if (found == mVoices.end() || HasEnded(found->second)) return 0;
    return std::fmod(ToSeconds(Elapsed(found->second)), found->second.clip->length);
}

bool SilentSound::IsOver(Voice voice) const {
    const auto found = mVoices.find(voice);
    return found == mVoices.end() || HasEnded(found->second);
}

}  // namespace engine
