#include "game/tables/GameTableManager.h"

#include "game/tables/ResourceTables.h"
#include "game/tables/StageTables.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

using Step = void (*)(GameTableManager& tables);

// One a frame, so that whoever shows the loading keeps moving. Configuration comes first, texts next: the
// others may read them.
constexpr Step kBuiltInSteps[] = {
    [](GameTableManager& tables) {
        tables.LoadConfigurationTableFromResource();
        tables.LoadBuiltInTextTable();
    },
    [](GameTableManager& tables) { tables.AddTableFromResources<ResourceSoundData>("sound.csv"); },
    [](GameTableManager& tables) { tables.AddTableFromResources<ResourceUIPrefabTable>("uiprefab.csv"); },
    [](GameTableManager& tables) { tables.AddTableFromResources<EuropeTable>("europe.csv"); },
};

constexpr Step kBundleSteps[] = {
    [](GameTableManager& tables) {
        tables.ClearPatchData();
        tables.LoadConfigurationTableFromBundle();
    },
    [](GameTableManager& tables) { tables.LoadLocailTable(); },
    [](GameTableManager& tables) { tables.LoadUIPrefabTable(); },
    [](GameTableManager& tables) { tables.LoadStageTable(); },
    [](GameTableManager& tables) { tables.AddTable<SoundData>("sound.csv"); },
    [](GameTableManager& tables) { tables.LoadPuzzleTable(); },
    [](GameTableManager& tables) { tables.AddTable<AvatarTable>("avatar.csv"); },
    [](GameTableManager& tables) { tables.AddTable<RequireTable>("require.csv"); },
    [](GameTableManager& tables) { tables.LoadSkillTable(); },
    [](GameTableManager& tables) { tables.LoadQuestTable(); },
    [](GameTableManager& tables) { tables.LoadItemTable(); },
    [](GameTableManager& tables) { tables.LoadShopTable(); },
    [](GameTableManager& tables) { tables.LoadEffectTable(); },
    [](GameTableManager& tables) {
        tables.LoadAttendanceTable();
        tables.LoadCollectGoodsTable();
        tables.LoadStoryTable();
        tables.LoadWidgetSwitchTable();
        tables.LoadContentEventTable();
        tables.LoadTutorialTable();
        tables.LoadOvaTable();
    },
};

}  // namespace

engine::Routine GameTableManager::LoadResourcesTables() {
    for (const Step step : kBuiltInSteps) {
        step(Instance());
        co_await engine::NextFrame();
    }
}

engine::Routine GameTableManager::LoadBundleTables() {
    for (const Step step : kBundleSteps) {
        step(Instance());
        co_await engine::NextFrame();
    }
}

}  // namespace game
