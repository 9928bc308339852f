#include <gtest/gtest.h>

#include "DraftData.h"
#include "OwnFolder.h"
#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/DiskFiles.h"
#include "engine/platform/Settings.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/ResourcesManager.h"
#include "game/tables/BlockTables.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/GameTableManager.h"
#include "game/tables/LocailManager.h"
#include "game/tables/ResourceTables.h"
#include "game/tables/StageTables.h"
#include "game/tables/TextTables.h"

namespace {

using namespace game;

class Loader : public engine::Component {
  public:
    DESCRIBE(Loader, engine::Component)
};

// The tables that we pack, the way the game loads them.
TEST(OurTables, LoadFromTheirBundles) {
    const OwnFolder folder;
    engine::DiskFiles files({DraftData(), folder.path, folder.path});
    engine::Settings settings(files);
    engine::Runtime runtime;
    ResourcesManager::Instance().Initialize();
    AssetBundleManager::Instance()->LoadFileAssetBundle("tables");
    LocailManager::Instance().ChangeLanguage(SystemLanguage::Spanish, false);

    auto& loader = engine::SceneObject::Create("loader").AddComponent<Loader>();
    loader.StartRoutine(GameTableManager::LoadResourcesTables());
    runtime.RunFor(1);
    loader.StartRoutine(GameTableManager::LoadBundleTables());
    runtime.RunFor(1);

    EXPECT_EQ(GameTableManager::GetText(100000080), "Cancelar");
    EXPECT_EQ(GameTableManager::GetText(1200033), "Tu regalo está en el buzón.");
    EXPECT_EQ(GameTableManager::GetNullableData<ResourceSoundData>(110000001)->soundType, SoundType::UI);

    namespace tables = GameTableManager;
    ASSERT_TRUE(tables::AccountConf() && tables::SystemConf() && tables::ContentsConf());
    for (int stage = tables::SystemConf()->mainStageRange[0];
         stage <= tables::SystemConf()->mainStageRange[1]; ++stage) {
        const Row<NormalStageTable> row = GameTableManager::GetNullableData<NormalStageTable>(stage);
        ASSERT_TRUE(row) << stage;
        EXPECT_FALSE(GameTableManager::GetNullableData<StageMapTable>(row->stage)->mapId.empty()) << stage;
    }
    // Four in a row make a line bomb, and two of them make something bigger.
    const int four[] = {4, 0};
    const Row<BlockMatchData> match = tables::GetMatchData(BlockMatchType::Horizontal, four);
    const int blue[] = {1, 1, 1, 1}, lines[] = {101, 102};
    EXPECT_EQ(tables::GetMatchBlockData(match->index, blue)->sub, BlockSubType::Horizontal);
    EXPECT_TRUE(tables::GetMatchBlockData(tables::GetSwapMatchData()->index, lines));
}

}  // namespace
