#include "recorder/FilmRecorder.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Layers.h"
#include "engine/render/SpriteRenderer.h"
#include "game/app/EngineScenes.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleCamera.h"
#include "game/board/play/StageRules.h"
#include "game/board/view/PuzzleCoreConstants.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/ResourcesManager.h"
#include "game/media/EffectManager.h"
#include "game/tables/GameTableManager.h"
#include "game/tables/LocailManager.h"

namespace recorder {
namespace {

constexpr int kPerSecond = 30;
constexpr float kLongestTurn = 12;
constexpr float kHandScale = 0.6f;
constexpr float kRim = 0.08f;  // of a cell, around the board
constexpr float kFadeSeconds = 0.4f;

void Blend(engine::Image& picture, const engine::Image& other, float share) {
    for (std::size_t i = 0; i < picture.pixels.size(); ++i) {
        picture.pixels[i] = static_cast<std::uint8_t>(
            std::lerp(static_cast<float>(picture.pixels[i]), static_cast<float>(other.pixels[i]), share));
    }
}

}  // namespace

// A stage around the board, without a screen or a result.
class FilmStage final : public game::StageRules {
  public:
    bool Begin() {
        game::StageTableBase stage;
        stage.limitValue = 99;
        game::StageMapTable map;
        map.mapId = {1};
        auto* boards = engine::Runtime::Get().scenes.FindComponent<game::PuzzleBoardScroller>();
        if (!CreateBoards(game::MakeRow(stage), game::MakeRow(map), *boards)) return false;
        BeginCount(stage.limitValue);
        boards->StartPhase([this] {
            mBoard->OnStartPhase(mScroller->CurrentPhaseNum);
            StartPlay();
        });
        return true;
    }
    game::PuzzleBoard& Board() const { return *mBoard; }

    void OpenResultPopup(short, engine::Callback) override {}
    game::IPuzzleScreen* CurrentScreen() const override { return nullptr; }

  private:
    void OnWon(bool) override {}
    void OnOutOfLimit() override {}
    void OnLost(float) override {}
};

FilmRecorder::FilmRecorder(const FilmScript& script)
    : mScript(script), mWriter({.width = kWidth, .height = kHeight, .perSecond = kPerSecond}) {}

FilmRecorder::~FilmRecorder() = default;

engine::Error FilmRecorder::Record(std::string& film) {
    LoadGame();
    if (engine::Error error = Begin()) return error;
    Run(0.3f);
    for (const FilmScript::Touch& touch : mScript.touches) {
        Show(touch);
        if (engine::Error error = AwaitRest()) return error;
        Run(0.5f);
    }
    Run(0.5f);
    TurnIntoFirst();
    return mWriter.Finish(film);
}

// --- The board

void FilmRecorder::LoadGame() {
    mEngine.runtime.AllowLeaps(false);
    mEngine.runtime.clock.SetFrameRate(kPerSecond);
    game::ResourcesManager::Instance().Initialize();
    game::AssetBundleManager::Instance()->LoadBuiltInBundles();
    game::EffectManager& effects = *game::EffectManager::Instance();
    game::LocailManager::Instance().ChangeLanguage(game::SystemLanguage::English, false);
    for (auto load :
         {&game::GameTableManager::LoadResourcesTables, &game::GameTableManager::LoadBundleTables}) {
        const engine::RoutineHandle tables = effects.StartRoutine(load());
        while (tables.IsRunning()) mEngine.runtime.RunFrame();
    }
    game::LocailManager::Instance().LoadFont(true);
    game::EngineScenes::MakeStage();
    engine::SceneObject& stage = *mEngine.runtime.scenes.FindObject("stage");
    stage.FindChild("street")->SetActive(false);  // the board hides it
    stage.FindChild("boards")->SetLocalPosition({});
}

engine::Error FilmRecorder::Begin() {
    mLevel = std::make_unique<game::OneLevel>(engine::AssetSource::Get(), mScript.level);
    mStage = std::make_unique<FilmStage>();
    if (!mStage->Begin()) return {"its board can't be made"};
    game::PuzzleCamera::OnStageStart();
    LookAtBoard();

    if (engine::Error error = AwaitRest()) return error;
    engine::Texture::WaitUntilAllDecoded();

    mHand = &engine::SceneObject::Create("hand", mStage->Board().Object().Parent());
    auto& picture = mHand->AddComponent<engine::SpriteRenderer>();
    picture.sprite = engine::SpriteSource::Get().FindSprite("hand");
    picture.sortingLayer = engine::SortingLayerId("Top");
    mHand->SetLocalScale({kHandScale, kHandScale, 1});
    mHand->SetActive(false);
    return {};
}

// Makes the board fill the picture.
void FilmRecorder::LookAtBoard() const {
    const game::PuzzleBoard& board = mStage->Board();
    const game::Level& level = *board.CurrentLevel();
    const float columns = static_cast<float>(level.width) + 2 * kRim;
    const float rows = static_cast<float>(level.height) + 2 * kRim;
    auto& camera = *game::PuzzleCamera::Instance()->Object().GetComponent<engine::Camera>();
    camera.keepsWidth = false;
    camera.orthographicSize = std::max(rows, columns * kHeight / kWidth) / 2 * board.GetTileSize();
}

engine::Vector3 FilmRecorder::PlaceOf(FilmScript::Cell cell) const {
    return mStage->Board().GetTilePos(cell.x, cell.y).value_or(engine::Vector3());
}

// --- What is played

void FilmRecorder::Show(const FilmScript::Touch& touch) {
    const engine::Camera& camera = *game::PuzzleCamera::ActiveCamera();
    const engine::Vector3 from = PlaceOf(touch.from), to = PlaceOf(touch.to);
    mHand->SetActive(true);
    MoveHand(from + engine::Vector3{0.5f, -0.6f, 0} * mStage->Board().GetTileSize(), from, 0.5f);
    engine::Input::Get().Press(camera.WorldToScreen(from));
    Run(0.15f);
    if (from != to) MoveHand(from, to, 0.3f);
    engine::Input::Get().Release(camera.WorldToScreen(to));
    Run(0.1f);
    mHand->SetActive(false);
}

void FilmRecorder::MoveHand(engine::Vector3 from, engine::Vector3 to, float seconds) {
    const int frames = static_cast<int>(seconds * kPerSecond);
    for (int i = 1; i <= frames; ++i) {
        const float way = static_cast<float>(i) / static_cast<float>(frames);
        const engine::Vector3 place = from + (to - from) * (way * way * (3 - 2 * way));
        mHand->SetPosition(place);
        engine::Input::Get().Move(game::PuzzleCamera::ActiveCamera()->WorldToScreen(place));
        RunFrame();
    }
}

engine::Error FilmRecorder::AwaitRest() {
    const engine::Clock& clock = mEngine.runtime.clock;
    const engine::Nanoseconds latest = clock.GameTime() + engine::FromSeconds(kLongestTurn);
    while (!mStage->Board().CurrentlyHandleInput()) {
        if (clock.GameTime() > latest) return {"its board never comes to rest"};
        RunFrame();
    }
    return {};
}

void FilmRecorder::Run(float seconds) {
    for (int frames = static_cast<int>(seconds * kPerSecond); frames > 0; --frames) RunFrame();
}

// The board isn't filmed until it is ready.
void FilmRecorder::RunFrame() {
    mEngine.runtime.RunFrame();
    mStage->Board().HandleInput();
    if (!mHand) return;
    engine::Image picture = mEngine.render.TakePicture();
    mWriter.Add(picture);
    if (!mFirst) mFirst = std::move(picture);
}

void FilmRecorder::TurnIntoFirst() {
    constexpr int kCount = static_cast<int>(kFadeSeconds * kPerSecond);
    const engine::Image last = mEngine.render.TakePicture();
    for (int i = 1; i < kCount; ++i) {
        engine::Image picture = last;
        Blend(picture, *mFirst, static_cast<float>(i) / kCount);
        mWriter.Add(picture);
    }
}

}  // namespace recorder
