#include "game/online/AdFilm.h"

#include <cmath>
#include <utility>

#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "game/content/ResourcesManager.h"
#include "game/foundation/RunOnce.h"
#include "game/windows/UIRootDontDestory.h"

namespace game {
namespace {

const engine::DescribedClasses<AdFilm> kClass;

}  // namespace

AdFilm* AdFilm::Open(float seconds, engine::Callback onWatched, engine::Callback onClosed) {
    engine::SceneObject* root = UIRootDontDestory::GetTransform();
    const auto film = ResourcesManager::LoadBundle<engine::Template>("ui/parts/ad-film.prefab", true);
    if (!root || !film) return nullptr;
    auto* opened = film->Create(root).GetComponent<AdFilm>();
    opened->mEnd = engine::Runtime::Get().clock.RealTime() + engine::FromSeconds(seconds);
    opened->mOnWatched = std::move(onWatched);
    opened->mOnClosed = std::move(onClosed);
    opened->OnUpdate();
    return opened;
}

void AdFilm::OnUpdate() {
    const engine::Nanoseconds left = mEnd - engine::Runtime::Get().clock.RealTime();
    mCountdown->text = left > 0 ? std::to_string(std::lround(std::ceil(engine::ToSeconds(left)))) : "0";
    if (left > 0) return;
    RunOnce(mOnWatched);
    OnClose();
}

void AdFilm::OnClose() {
    const engine::Callback onClosed = std::exchange(mOnClosed, {});
    Object().Destroy();
    if (onClosed) onClosed();
}

}  // namespace game
