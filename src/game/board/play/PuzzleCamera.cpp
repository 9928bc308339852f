#include "game/board/play/PuzzleCamera.h"

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "game/board/BoardHost.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/board/play/PuzzleBoardScroller.h"
#include "game/tables/ResourceTables.h"

namespace game {
namespace {

engine::Ref<PuzzleCamera> instance;
engine::TweenHandle shakeTweener;

const PuzzleBoard* CurrentBoard() {
    const auto* scroller = engine::Runtime::Get().scenes.FindComponent<PuzzleBoardScroller>();
    return scroller ? scroller->GetCurPhaseBoard() : nullptr;
}

engine::Tween Shake(PuzzleCamera& camera, float seconds, float strength, int vibrato, float randomness,
                    bool fadeOut) {
    return engine::Tween::Shake(camera.Object(), seconds, strength, vibrato, randomness, fadeOut)
        .SetEase(engine::Ease::Linear);
}

}  // namespace

PuzzleCamera* PuzzleCamera::Instance() {
    return instance.Get();
}

void PuzzleCamera::OnCreated() {
    instance = this;
}

const engine::Camera* PuzzleCamera::ActiveCamera() {
    const engine::Camera* camera = instance ? instance->Object().GetComponent<engine::Camera>() : nullptr;
    return camera && camera->IsActive() ? camera : nullptr;
}

bool PuzzleCamera::SetActiveCamera(bool active) {
    if (!instance) return false;
    instance->Object().SetActive(active);
    return true;
}

void PuzzleCamera::OnStageStart() {
    if (SetActiveCamera(true)) BoardHost::Get().SetActiveUICamera(false);
}

void PuzzleCamera::OnStageEnd() {
    SetActiveCamera(false);
    BoardHost::Get().SetActiveUICamera(true);
}

void PuzzleCamera::OnExitScene() {
    shakeTweener = {};
    if (instance) instance->mMoveRoutine.Stop();
    instance = nullptr;
}

// --- Shakes

bool PuzzleCamera::IsShakePlaying() {
    return shakeTweener.IsPlaying();
}

void PuzzleCamera::KillCameraShake() {
    if (IsShakePlaying()) {
        shakeTweener.Kill();
        if (instance) instance->Object().SetLocalPosition({});
    }
    shakeTweener = {};
}

void PuzzleCamera::DOCameraShake(int index) {
    const PuzzleBoard* board = CurrentBoard();
    if (!instance || !board || board->CurrentlyAwardingSkiped() || IsShakePlaying()) return;
    const auto shake = GameTableManager::GetNullableData<CameraShakeTable>(index);
    if (!shake) return;
    shakeTweener = Shake(*instance, shake->duration, shake->strength, shake->vibrato, shake->randomness,
                         shake->fadeOut == 1)
                       .Start();
}

void PuzzleCamera::DOBombExplosionShake(const Tile& bomb, float delay) {
    const BombShake shake = bomb.GetExplosionShake();
    if (!instance || shake.strength <= 0) return;
    instance->StartRoutine(instance->BombShakeRoutine(shake.strength, shake.vibrato, delay));
}

engine::Routine PuzzleCamera::BombShakeRoutine(float strength, int vibrato, float delay) {
    if (delay > 0) co_await engine::Seconds(delay);
    Shake(*this, 0.35f, strength, vibrato, 140, true).Start();
}

// --- From phase to phase

engine::Tween PuzzleCamera::MoveAside(engine::Vector3 to) {
    return engine::Tween::MoveLocal(Object(), to, 1.5f).SetAxes(engine::Axes::X);
}

void PuzzleCamera::IntroPhaseMove(std::vector<engine::Vector3> positions, engine::Callback callback) {
    mMoveRoutine.Stop();
    mMoveRoutine = StartRoutine(IntroPhaseRoutine(std::move(positions), std::move(callback)));
}

engine::Routine PuzzleCamera::IntroPhaseRoutine(std::vector<engine::Vector3> positions,
                                                engine::Callback callback) {
    for (const engine::Vector3& position : positions) {
        co_await engine::Seconds(0.5f);
        co_await MoveAside(position).Start();
    }
    if (callback) callback();
}

void PuzzleCamera::NextPhaseMove(engine::Vector3 to, engine::Callback callback) {
    MoveAside(to).OnComplete(std::move(callback)).Start();
}

}  // namespace game
