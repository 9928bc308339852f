#include <SDL2/SDL_filesystem.h>

#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <random>
#include <string_view>

#include "engine/Engine.h"
#include "engine/assets/AssetSource.h"
#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/Log.h"
#include "engine/platform/DiskFiles.h"
#include "engine/platform/Haptics.h"
#include "engine/platform/Settings.h"
#include "engine/platform/Sound.h"
#include "engine/render/CoverScreen.h"
#include "engine/render/SpriteRenderer.h"
#include "game/board/PuzzleCamera.h"
#include "game/board/PuzzleConfiguration.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/ResourcesManager.h"
#include "game/media/EffectManager.h"
#include "game/media/SoundManager.h"
#include "game/media/VibrationManager.h"
#include "game/stage/PlainStage.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/GameTableManager.h"
#include "game/ui/stage/StageScreen.h"

namespace game {
namespace {

constexpr float kDesignUnit = 1.0f / 960;  // in world units
constexpr engine::Vector3 kBoardCentre{0, -69, 0};
constexpr int kStageMusic = 11;

// Loads what came with the game, then plays one level.
class LevelStart final : public engine::Component {
  public:
    int level = 1;
    DESCRIBE(LevelStart, engine::Component, level)

    bool HasStarted() const { return mHasStarted; }

  protected:
    void OnFirstFrame() override { StartRoutine(Start()); }

  private:
    engine::Routine Start() {
        LoadBundles();
        co_await GameTableManager::LoadResourcesTables();
        co_await GameTableManager::LoadBundleTables();
        PuzzleConfiguration::Load();
        VibrationManager::Instance();
        EffectManager::Instance();
        SoundManager::Instance()->Initialize();
        SoundManager::Instance()->PlaySound(kStageMusic);
        ShowStreet();
        mHasStarted = StartStage();
        if (!mHasStarted) engine::Runtime::Get().Quit();
        co_await EffectManager::Instance()->PreLoadingEffectInStage();
    }

    // Levels are numbered as the stages of the main way.
    bool StartStage() {
        const auto& settings = GameTableManager::Instance().SystemConf;
        const int first = settings ? settings->mainStageRange[0] : 1;
        const Row<NormalStageTable> stage =
            GameTableManager::GetNullableData<NormalStageTable>(first + level - 1);
        const Row<StageMapTable> map =
            stage ? GameTableManager::GetNullableData<StageMapTable>(stage->stage) : Row<StageMapTable>();
        const auto screen =
            engine::AssetSource::Get().Find<engine::Template>("ui/prefabs/stage_screen.prefab");
        if (!map || !screen) {
            engine::LogError("There is no level " + std::to_string(level));
            return false;
        }
        auto& boards = engine::SceneObject::Create("stage", &Object());
        boards.SetLocalPosition(kBoardCentre);
        return boards.AddComponent<PlainStage>().Start(*stage, *map,
                                                       screen->Create(&Object()).GetComponent<StageScreen>());
    }

    static void LoadBundles() {
        ResourcesManager::Instance().Initialize();
        const std::string folder = engine::Files::Get().GetFolders().builtIn + "/assetbundles";
        for (const std::string& name : engine::Files::Get().List(folder)) {
            if (name != "builtin") AssetBundleManager::Instance()->LoadFileAssetBundle(name);
        }
    }

    void ShowStreet() {
        auto& street =
            engine::SceneObject::Create("street", &Object()).AddComponent<engine::SpriteRenderer>();
        street.sprite = ResourcesManager::Load<engine::Sprite>("images/town-stage.png", true);
        street.sortingOrder = -100;
        street.Object().SetLocalScale({2, 2, 1});  // it is so soft that it is packed at half its size
        street.Object().AddComponent<engine::CoverScreen>();
    }

    bool mHasStarted = false;
};

const engine::DescribedClasses<LevelStart> kClasses;

engine::Folders FindFolders() {
    const auto take = [](char* path) {
        const std::unique_ptr<char, decltype(&SDL_free)> owner(path, SDL_free);
        return std::filesystem::path(path ? path : "./").parent_path().string();
    };
    const std::string own = take(SDL_GetPrefPath("Figwick", "Figwick"));
    return {take(SDL_GetBasePath()) + "/data", own, own};
}

// False if there is no such level.
bool Play(int level) {
    engine::DiskFiles files(FindFolders());
    engine::Screen screen({.title = "Figwick"});
    engine::Engine engine(engine::Clock::Kind::Real, std::random_device{}());
    engine::Settings settings(engine.runtime, files);
    engine::SdlHaptics haptics;
    const std::unique_ptr<engine::SoundDevice> sound = engine::SoundDevice::Open(engine.runtime);

    auto& root = engine::SceneObject::Create("root");
    root.SetLocalScale({kDesignUnit, kDesignUnit, kDesignUnit});
    auto& camera = engine::SceneObject::Create("camera", &root);
    camera.AddComponent<engine::Camera>().keepsWidth = true;
    camera.AddComponent<PuzzleCamera>();
    auto& start = root.AddComponent<LevelStart>();
    start.level = level;
    engine.Run();
    return start.HasStarted();
}

}  // namespace
}  // namespace game

int main(int count, char** arguments) {
    const std::string_view wanted = count > 1 ? arguments[1] : "1";
    int level = 0;
    const auto [end, error] = std::from_chars(wanted.begin(), wanted.end(), level);
    if (count > 2 || error != std::errc() || end != wanted.end() || level < 1) {
        std::fprintf(stderr, "usage: figwick [LEVEL]\n");
        return EXIT_FAILURE;
    }
    return game::Play(level) ? EXIT_SUCCESS : EXIT_FAILURE;
}
