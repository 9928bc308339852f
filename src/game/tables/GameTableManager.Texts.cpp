#include "game/tables/GameTableManager.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/tables/LocailManager.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

constexpr int kFirstBuiltInText = 100'000'000;

template <class T>
const std::string* FindText(int index) {
    if (!GameTableManager::IsInstance()) return nullptr;
    const Row<T>* row = GameTableManager::Instance().RowsOf<T>().Find(index);
    return row ? &(*row)->text : nullptr;
}

// The first forbidden word, as the table has it, that the test accepts.
template <class Test>
const std::string* FindFilterWord(const GameTableManager& tables, Test&& accepts) {
    for (const auto& [index, row] : tables.RowsOf<FilterTable>()) {
        if (!row->text.empty() && accepts(row->text)) return &row->text;
    }
    return nullptr;
}

}  // namespace

void GameTableManager::LoadBuiltInTextTable() {
    AddTableFromResources<ResourceTextTable>("text_system_" + LocailManager::Instance().GetCountryCode() +
                                             ".csv");
}

void GameTableManager::LoadTextTables() {
    const std::string& code = LocailManager::Instance().GetCountryCode();
    AddTable<TextTable>("text_" + code + ".csv");  // first, so that its texts win
    AddTable<TextTable>("text_server_" + code + ".csv");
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

const std::string& GameTableManager::GetText(int index) {
    static const std::string kNone;
    const std::string* text =
        index >= kFirstBuiltInText ? FindText<ResourceTextTable>(index) : FindText<TextTable>(index);
    return text ? *text : kNone;
}

Row<iUIPrefab> GameTableManager::GetPrefabData(int index) const {
    if (index < mStartBundleIndex) return FindNullableData<ResourceUIPrefabTable>(index);
    return FindNullableData<UIPrefabTable>(index);
}

bool GameTableManager::CheckingSpecialText(std::string_view txt) {
    return txt.find("\u3000") != txt.npos;
}

bool GameTableManager::CheckingEmoji(std::string_view txt) {
    return std::ranges::any_of(engine::ToUtf16(txt),
                               [](char16_t unit) { return unit >= 0xD800 && unit <= 0xDFFF; });
}

bool GameTableManager::ContainsFilter(std::string_view sentence, std::string& sOutFilterMessage) const {
    const std::string lower = engine::ToLower(engine::Trim(sentence));
    const std::string* word = FindFilterWord(
        *this, [&lower](std::string_view each) { return lower.find(engine::ToLower(each)) != lower.npos; });
    sOutFilterMessage = word ? *word : "";
    return word;
}

bool GameTableManager::CompareFilter(std::string_view sentence) const {
    const std::string_view trimmed = engine::Trim(sentence);
    return FindFilterWord(
        *this, [trimmed](std::string_view each) { return engine::EqualsIgnoringCase(trimmed, each); });
}

std::string GameTableManager::ChangeFilter(std::string_view sentence, char16_t change) const {
    std::string masked(sentence);
    FindFilterWord(*this, [&masked, change](std::string_view each) {
        masked = ChangeFilter(masked, each, change);
        return false;
    });
    return masked;
}

std::string GameTableManager::ChangeFilter(std::string_view sentence, std::string_view word,
                                           char16_t change) {
    std::string masked(sentence);
    if (word.empty()) return masked;
    const std::string mask = engine::ToUtf8(std::u16string(engine::CountUtf16(word), change));
    for (std::size_t at = 0; (at = masked.find(word, at)) != masked.npos; at += mask.size()) {
        masked.replace(at, word.size(), mask);
    }
    return masked;
}

}  // namespace game
