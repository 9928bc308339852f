#include "engine/platform/VideoPlayer.h"

#include <algorithm>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/core/WhileAlive.h"
#include "engine/platform/FileWorker.h"

namespace engine {
namespace {

const DescribedClasses<VideoPlayer> kClass;

constexpr std::size_t kLargestFilm = std::size_t{256} << 20;

}  // namespace

void VideoPlayer::SetFilm(FilmTrack::File film) {
    Clear();
    mFilm = std::make_unique<Film>(std::move(film));
}

void VideoPlayer::SetAddress(const std::string& address) {
    Clear();
    if (address.starts_with("http")) {
        mCall.Send({.url = address, .seconds = 0, .maxSize = kLargestFilm}, [this](HttpAnswer answer) {
            if (answer.IsSuccess()) return SetFilm(std::make_shared<std::string>(std::move(answer.body)));
            mHasFailed = true;
        });
        return;
    }
    const auto film = std::make_shared<std::string>();
    FileWorker::Get().Run(
        [film, address] {
            std::optional<std::string> bytes = Files::Get().Load(address);
            if (bytes) *film = std::move(*bytes);
            return FileStatus{};
        },
        WhileAlive(this, [this, film, asked = mAddress](const FileStatus&) {
            if (asked != mAddress) return;
            if (!film->empty()) return SetFilm(film);
            mHasFailed = true;
        }));
}

void VideoPlayer::Clear() {
    ++mAddress;
    mCall.Abort();
    StopSound();
    mFilm = nullptr;
    mHasFailed = false;
    mTime = 0;
}

void VideoPlayer::Play() {
    mIsPlaying = true;
    if (IsPrepared() && !mVoice) StartSound();
    PauseSound(false);
}

void VideoPlayer::Pause() {
    mIsPlaying = false;
    PauseSound(true);
}

void VideoPlayer::Seek(float seconds) {
    if (!IsPrepared()) return;
    StopSound();
    mTime = std::clamp(seconds, 0.0f, Length());
    mFilm->Seek(mTime);
}

Vector2 VideoPlayer::Size() const {
    if (!IsPrepared()) return {};
    return {static_cast<float>(mFilm->Width()), static_cast<float>(mFilm->Height())};
}

void VideoPlayer::OnUpdate() {
    if (mFilm && mFilm->GetState() == Film::State::Broken) {
        LogError("Film: " + mFilm->Problem().text);
        Clear();
        mHasFailed = true;
    }
    if (!IsPrepared()) return;
    if (mIsPlaying) Advance();
    if (std::optional<Image> picture = mFilm->TakePicture(mTime)) mPicture->SetPixels(std::move(*picture));
}

void VideoPlayer::Advance() {
    if (!mVoice) StartSound();
    if (mVoice && !SoundDevice::Get().IsOver(mVoice)) {
        mTime = std::max(mTime, mSoundFrom + SoundDevice::Get().Position(mVoice));
    } else {  // silent, or longer than its sound
        mTime += Runtime::Get().clock.RealFrameTime();
    }
    if (mTime < Length()) return;
    if (loops) return Seek(0);
    mTime = Length();
    Pause();
}

void VideoPlayer::StartSound() {
    if (!mFilm->HasSound() || !SoundDevice::Exists()) return;
    auto clip = std::make_shared<AudioClip>(AudioClip{.name = "film", .length = Length() - mTime});
    clip->source = mFilm->SoundFrom(mTime);
    mSoundFrom = mTime;
    mVoice = SoundDevice::Get().Start(std::move(clip), 1, false);
}

void VideoPlayer::StopSound() {
    const SoundDevice::Voice voice = std::exchange(mVoice, 0);
    if (voice && SoundDevice::Exists()) SoundDevice::Get().Stop(voice);
}

// At the end of the program the device may go first.
void VideoPlayer::PauseSound(bool isPaused) {
    if (mVoice && SoundDevice::Exists()) SoundDevice::Get().SetPaused(mVoice, isPaused);
}

}  // namespace engine
