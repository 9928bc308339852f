#include "game/ui/lobby/town/TownTower.h"

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "game/media/SoundManager.h"

namespace game {

void TownTower::OnUpdate() {
    const engine::DateTime::Parts time = engine::Runtime::Get().clock.LocalTime().ToParts();
    const float minutes = static_cast<float>(time.minute) + static_cast<float>(time.second) / 60;
    const float hours = static_cast<float>(time.hour % 12) + minutes / 60;
    minuteHand->SetLocalEuler({0, 0, -minutes * 6});
    hourHand->SetLocalEuler({0, 0, -hours * 30});
}

void TownTower::OnTap() {
    const int hour = engine::Runtime::Get().clock.LocalTime().ToParts().hour % 12;
    mStrokes = StartRoutine(Strike(hour == 0 ? 12 : hour));
}

bool TownTower::EndsByTap() {
    if (!mStrokes.IsRunning()) return false;
    mStrokes.Stop();
    SoundManager::Instance()->StopSound(sound);
    return true;
}

engine::Routine TownTower::Strike(int count) {
    co_await engine::Seconds(2);  // after the chime
    for (int i = 0; i < count; ++i) {
        SoundManager::Instance()->PlaySound(bell);
        co_await engine::Seconds(1);
    }
}

}  // namespace game
