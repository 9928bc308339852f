#include "game/tables/GameTableManager.h"

#include "game/tables/TextTables.h"

namespace game {

void GameTableManager::LoadBuiltInTextTable() {
    AddTableFromResources<ResourceTextTable>("text_system_" + countryCode + ".csv");
}

void GameTableManager::LoadTextTables() {
    AddTable<TextTable>("text_" + countryCode + ".csv");
    AddTable<TextTable>("text_server_" + countryCode + ".csv");
}

void GameTableManager::LoadLocalilFontTable() {
    AddTable<ResourceFontTable>("font.csv");
}

void GameTableManager::LoadFilterTables() {
    AddTable<FilterTable>("text_filter_all.csv");
}

void GameTableManager::LoadLocailTable() {
    LoadTextTables();
    LoadLocalilFontTable();
    LoadFilterTables();
}

void GameTableManager::LoadReourceLocailTable() {
    ClearTextTable<ResourceTextTable>();
    LoadBuiltInTextTable();
}

void GameTableManager::ReloadTextTable() {
    ClearTextTable<ResourceTextTable>();
    ClearTextTable<TextTable>();
    LoadBuiltInTextTable();
    LoadTextTables();
}

}  // namespace game
