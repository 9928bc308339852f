#include "game/ui/lobby/town/TownSounds.h"

#include "engine/core/Runtime.h"
#include "engine/motion/Tween.h"
#include "game/media/SoundManager.h"
#include "game/ui/lobby/town/DayLight.h"

namespace game {
namespace {

constexpr int kEveningBgm = 19;
constexpr int kDayBackground = 20, kEveningBackground = 21;
constexpr float kFadeSeconds = 1;

engine::Tween Fade(AudioInfo& info, float volume) {
    return engine::Tween::Value(
               info, [&info] { return info.GetVolume(); },
               [&info](float present) { info.SetVolume(present); }, volume, kFadeSeconds)
        .SetEase(engine::Ease::Linear)
        .SetRealTime();
}

}  // namespace

void TownSounds::OnCreated() {
    InvokeEvery<&TownSounds::Choose>(0, 1);
}

void TownSounds::Choose() {
    const bool isEvening = DayLight::IsEvening(engine::Runtime::Get().clock.LocalTime());
    const bool isNew = mIsEvening != isEvening;
    mIsEvening = isEvening;
    if (isNew) SoundManager::Instance()->PlaySound(isEvening ? kEveningBgm : SoundManager::mLobbyBgm);
    // Switching effects off ends the background noise, and its source may have played other sounds since.
    if (mBackground && (mBackground->Audio().IsOver() || !mBackground->Audio().loops)) mBackground = nullptr;
    if (isNew || !mBackground) PlayBackground(isEvening ? kEveningBackground : kDayBackground);
}

void TownSounds::PlayBackground(int id) {
    FadeOut();
    mBackground = SoundManager::Instance()->PlaySound(id, /*loops=*/true);
    if (!mBackground) return;
    mBackground->SetVolume(0);
    Fade(*mBackground, SoundManager::GetFXSoundVolume()).Start();
}

void TownSounds::FadeOut() {
    if (!mBackground) return;
    AudioInfo& ending = *mBackground;
    Fade(ending, 0).OnComplete([&ending] { SoundManager::Instance()->StopSound(&ending); }).Start();
    mBackground = nullptr;
}

}  // namespace game
