#include "game/app/LevelPlayer.h"

#include <algorithm>

#include "engine/assets/AssetSource.h"
#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/platform/Files.h"
#include "engine/render/CoverScreen.h"
#include "engine/render/SpriteRenderer.h"
#include "game/board/play/PuzzleConfiguration.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/ResourcesManager.h"
#include "game/media/EffectManager.h"
#include "game/media/SoundManager.h"
#include "game/media/VibrationManager.h"
#include "game/stage/PlainStage.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/GameTableManager.h"
#include "game/tables/StageTables.h"
#include "game/ui/stage/StageEnd.h"
#include "game/ui/stage/StageScreen.h"

namespace game {
namespace {

constexpr engine::Vector3 kBoardCentre{0, -69, 0};
constexpr int kStageMusic = 11;
constexpr int kMovesOfLoneLevel = 25;
constexpr const char* kStageScreen = "ui/prefabs/stage-screen.prefab";

const engine::DescribedClasses<LevelPlayer> kClasses;

engine::SceneObject* CreateFrom(std::string_view prefab, engine::SceneObject& parent) {
    const auto loaded = engine::AssetSource::Get().Find<engine::Template>(prefab);
    return loaded ? &loaded->Create(&parent) : nullptr;
}

int StarsOf(const PlainStage& stage) {
    if (stage.GetState() != PlainStage::State::Won) return 0;
    const int score = stage.CurrentScore()->score;
    const auto reached =
        std::ranges::count_if(stage.CurrentStage()->starScore, [score](int s) { return s <= score; });
    return std::max(1, static_cast<int>(reached));
}

}  // namespace

engine::Routine LevelPlayer::Play() {
    co_await Load();
    for (;;) {
        const engine::Ref<PlainStage> stage = StartStage();
        if (!stage) break;
        mHasStarted = true;
        co_await engine::Until([stage] { return stage->IsOver(); });
        co_await engine::Seconds(1);
        const int stars = StarsOf(*stage);
        co_await ShowEnd(stars);
        stage->Object().Destroy();
        if (stars > 0) ++level;
    }
    engine::Runtime::Get().Quit();
}

engine::Routine LevelPlayer::Load() {
    LoadBundles();
    ShowStreet();
    // Its pictures are decoded while the tables are read.
    engine::AssetSource::Get().Find<engine::Template>(kStageScreen);
    ResourcesManager::Instance().LoadBlockSpriteAtlas();
    co_await GameTableManager::LoadResourcesTables();
    co_await GameTableManager::LoadBundleTables();
    PuzzleConfiguration::Load();
    VibrationManager::Instance();
    SoundManager::Instance()->Initialize();
    SoundManager::Instance()->PlaySound(kStageMusic);
    StartRoutine(EffectManager::Instance()->PreLoadingEffectInStage());
}

void LevelPlayer::LoadBundles() {
    ResourcesManager::Instance().Initialize();
    const std::string folder = engine::Files::Get().GetFolders().builtIn + "/assetbundles";
    for (const std::string& name : engine::Files::Get().List(folder)) {
        if (name != "builtin") AssetBundleManager::Instance()->LoadFileAssetBundle(name);
    }
}

void LevelPlayer::ShowStreet() {
    auto& street = engine::SceneObject::Create("street", &Object()).AddComponent<engine::SpriteRenderer>();
    street.sprite = ResourcesManager::Load<engine::Sprite>("images/town-stage.png", true);
    street.sortingOrder = -100;
    street.Object().SetLocalScale({2, 2, 1});  // it is so soft that it is packed at half its size
    street.Object().AddComponent<engine::CoverScreen>();
}

// Nothing if there is no such level. One that no stage names yet is played by itself.
PlainStage* LevelPlayer::StartStage() {
    const auto& settings = GameTableManager::SystemConf();
    const int first = settings ? settings->mainStageRange[0] : 1;
    const Row<NormalStageTable> row = GameTableManager::GetNullableData<NormalStageTable>(first + level - 1);
    const Row<StageMapTable> map =
        row ? GameTableManager::GetNullableData<StageMapTable>(row->stage) : Row<StageMapTable>();
    StageTableBase loneStage;
    loneStage.limitValue = kMovesOfLoneLevel;
    StageMapTable loneMap;
    loneMap.mapId = {level};
    auto& stage = engine::SceneObject::Create("stage", &Object()).AddComponent<PlainStage>();
    stage.Object().SetLocalPosition(kBoardCentre);
    engine::SceneObject* screen = CreateFrom(kStageScreen, stage.Object());
    if (!screen) return nullptr;
    screen->SetLocalPosition(kBoardCentre * -1);
    stage.AwardSpecialBlocks = true;
    const StageTableBase& rules = map ? static_cast<const StageTableBase&>(*row) : loneStage;
    return stage.Start(rules, map ? *map : loneMap, screen->GetComponent<StageScreen>()) ? &stage : nullptr;
}

engine::Routine LevelPlayer::ShowEnd(int stars) {
    const engine::Ref<engine::SceneObject> end = CreateFrom("ui/prefabs/stage-end.prefab", Object());
    if (!end) co_return;
    co_await end->GetComponent<StageEnd>()->Show(stars);
    end->Destroy();
}

}  // namespace game
