#include "game/tables/GameTableManager.h"

#include "engine/assets/TextAsset.h"
#include "engine/core/Text.h"
#include "game/content/ResourceUtils.h"
#include "game/content/ResourcesManager.h"
#include "game/tables/ResourceTables.h"
#include "game/tables/TextTables.h"

namespace game {

void GameTableManager::Terminate() {
    for (auto& [record, table] : mTableMap) {
        table->Clear();
        table->isRegistered = false;
    }
}

bool GameTableManager::IsPatchData(const engine::ClassInfo& record) {
    return &record != &engine::ClassOf<ResourceSoundData>() &&
           &record != &engine::ClassOf<ResourceTextTable>() &&
           &record != &engine::ClassOf<ResourceUIPrefabTable>() && &record != &engine::ClassOf<EuropeTable>();
}

void GameTableManager::ClearPatchData() {
    for (auto& [record, table] : mTableMap) {
        if (!IsPatchData(*record)) continue;
        table->Clear();
        table->isRegistered = false;
    }
}

void GameTableManager::SetTextLoaders(TextLoader fromBundle, TextLoader builtIn) {
    mLoadBundleText = std::move(fromBundle);
    mLoadBuiltInText = std::move(builtIn);
}

std::optional<std::string> GameTableManager::LoadText(std::string_view fileName, bool isBuiltIn) const {
    const std::string path = ResourceUtils::GetTableDataPath(fileName);
    if (const TextLoader& load = isBuiltIn ? mLoadBuiltInText : mLoadBundleText) return load(path);
    const auto text = ResourcesManager::Load<engine::TextAsset>(path, !isBuiltIn);
    return text ? std::optional(engine::DecodeText(text->bytes)) : std::nullopt;
}

std::string GameTableManager::PathWithoutExtension(std::string_view fileName) {
    return ResourceUtils::GetTableDataPath(fileName.substr(0, fileName.rfind('.')));
}

}  // namespace game
