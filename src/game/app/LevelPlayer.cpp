#include "game/app/LevelPlayer.h"

#include <algorithm>

#include "engine/assets/AssetSource.h"
#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "engine/platform/Files.h"
#include "engine/render/CoverScreen.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/widgets/UIRoot.h"
#include "game/board/play/PuzzleBoardScroller.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/ResourcesManager.h"
#include "game/flow/StageMessages.h"
#include "game/media/EffectManager.h"
#include "game/media/SoundManager.h"
#include "game/media/VibrationManager.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/GameTableManager.h"
#include "game/tables/LocailManager.h"
#include "game/tables/StageTables.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/stage/StageEnd.h"

namespace game {
namespace {

constexpr engine::Vector3 kBoardCentre{0, -69, 0};
constexpr int kMovesOfLoneLevel = 25;

const engine::DescribedClasses<LevelPlayer> kClasses;

// A level that no stage names yet is played by itself. One that the tables have stays as it is.
void AddLoneLevel(int level, int index) {
    NormalStageTable stage;
    stage.index = stage.stage = index;
    stage.limitValue = kMovesOfLoneLevel;
    GameTableManager::AddRows(std::span<const NormalStageTable>(&stage, 1));
    StageMapTable map;
    map.index = index;
    map.mapId = {level};
    GameTableManager::AddRows(std::span<const StageMapTable>(&map, 1));
}

}  // namespace

LevelPlayer::~LevelPlayer() {
    MessageHost::Set(nullptr);
    BoardHost::Set(nullptr);
}

engine::Routine LevelPlayer::Play() {
    co_await Load();
    MessageHost::Set(this);
    BoardHost::Set(this);
    engine::UIRoot::Create();
    UIManager::Instance().Initialize();
    auto& boards = engine::SceneObject::Create("boards", &Object()).AddComponent<PuzzleBoardScroller>();
    boards.Object().SetLocalPosition(kBoardCentre);

    PuzzleStageManager& stage = *PuzzleStageManager::Instance();
    stage.Initialize();
    const Row<SystemConfiguration> settings = GameTableManager::SystemConf();
    const int index = (settings ? settings->mainStageRange[0] : 1) + level - 1;
    AddLoneLevel(level, index);
    stage.LastSelectedStage = static_cast<std::int16_t>(index);
    stage.OnEnterScene();
    mHasStarted = stage.CurrentPhaseBoard() != nullptr;
    if (!mHasStarted) engine::Runtime::Get().Quit();
}

engine::Routine LevelPlayer::Load() {
    LoadBundles();
    LocailManager::Instance().Initialize();
    ShowStreet();
    ResourcesManager::Instance().LoadBlockSpriteAtlas();
    co_await GameTableManager::LoadResourcesTables();
    co_await GameTableManager::LoadBundleTables();
    LocailManager::Instance().LoadFont(false);
    VibrationManager::Instance();
    SoundManager::Instance()->Initialize();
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

void LevelPlayer::SetActiveUICamera(bool active) {
    UIManager::SetActiveUICamera(active);
}

bool LevelPlayer::SendMessage(const IMessage& message) {
    const auto* end = dynamic_cast<const StageEndMsg*>(&message);
    if (!end) return false;
    const std::vector<int> steps = PuzzleStageManager::Instance()->GetStarScore();
    const auto reached = std::ranges::count_if(steps, [end](int step) { return step <= end->score; });
    StartRoutine(GoOn(end->result == 1 ? std::max(1, static_cast<int>(reached)) : 0));
    return true;
}

engine::Routine LevelPlayer::GoOn(int stars) {
    const auto prefab = engine::AssetSource::Get().Find<engine::Template>("ui/prefabs/stage-end.prefab");
    if (prefab) {
        engine::SceneObject& end = prefab->Create(&Object());
        co_await end.GetComponent<StageEnd>()->Show(stars);
        end.Destroy();
    }
    PuzzleStageManager& stage = *PuzzleStageManager::Instance();
    if (stars == 0) {
        stage.RestartGame();
        co_return;
    }
    stage.OnStageEnd();
    ++stage.LastSelectedStage;
    stage.OnStageStart();
}

}  // namespace game
