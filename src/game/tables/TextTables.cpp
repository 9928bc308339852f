#include "game/tables/TextTables.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/tables/TableFiles.h"

namespace game::GameTableManager {
namespace {

const TableFiles kFiles{
    TableOf<ResourceTextTable>("builtin/text_system_en.csv"),
    TableOf<TextTable>("text_en.csv"),  // first, so that its texts win
    TableOf<TextTable>("text_server_en.csv"),
    TableOf<ResourceFontTable>(
        "font.csv", {{"font_num", "fonts/{0}"}, {"font_label", "fonts/{0}"}, {"font", "fonts/{0}"}}),
    TableOf<FilterTable>("text_filter_all.csv"),
    TableOf<EuropeTable>("builtin/europe.csv"),
};

constexpr int kFirstBuiltInText = 100'000'000;

template <class T>
const std::string* FindText(int index) {
    const Row<T>* row = RowsOf<T>().Find(index);
    return row ? &(*row)->text : nullptr;
}

// The first forbidden word, as the table has it, that the test accepts.
template <class Test>
const std::string* FindFilterWord(Test&& accepts) {
    for (const auto& [index, row] : RowsOf<FilterTable>()) {
        if (!row->text.empty() && accepts(row->text)) return &row->text;
    }
    return nullptr;
}

}  // namespace

void LoadBuiltInTextTable() {
    LoadTable<ResourceTextTable>();
}

void LoadTextTables() {
    LoadTable<TextTable>();
}

void LoadLocalilFontTable() {
    LoadTable<ResourceFontTable>();
}

void LoadFilterTables() {
    LoadTable<FilterTable>();
}

void LoadLocailTable() {
    LoadTextTables();
    LoadLocalilFontTable();
    LoadFilterTables();
}

void LoadReourceLocailTable() {
    ClearTextTable<ResourceTextTable>();
    LoadBuiltInTextTable();
}

void ReloadTextTable() {
    ClearTextTable<ResourceTextTable>();
    ClearTextTable<TextTable>();
    LoadBuiltInTextTable();
    LoadTextTables();
}

const std::string& GetText(int index) {
    static const std::string kNone;
    const std::string* text =
        index >= kFirstBuiltInText ? FindText<ResourceTextTable>(index) : FindText<TextTable>(index);
    return text ? *text : kNone;
}

bool CheckingSpecialText(std::string_view txt) {
    return txt.find("\u3000") != txt.npos;
}

bool CheckingEmoji(std::string_view txt) {
    return std::ranges::any_of(engine::ToUtf16(txt),
                               [](char16_t unit) { return unit >= 0xD800 && unit <= 0xDFFF; });
}

bool ContainsFilter(std::string_view sentence, std::string& sOutFilterMessage) {
    const std::string lower = engine::ToLower(engine::Trim(sentence));
    const std::string* word = FindFilterWord(
        [&lower](std::string_view each) { return lower.find(engine::ToLower(each)) != lower.npos; });
    sOutFilterMessage = word ? *word : "";
    return word;
}

bool CompareFilter(std::string_view sentence) {
    const std::string_view trimmed = engine::Trim(sentence);
    return FindFilterWord(
        [trimmed](std::string_view each) { return engine::EqualsIgnoringCase(trimmed, each); });
}

std::string ChangeFilter(std::string_view sentence, char16_t change) {
    std::string masked(sentence);
    FindFilterWord([&masked, change](std::string_view each) {
        masked = ChangeFilter(masked, each, change);
        return false;
    });
    return masked;
}

std::string ChangeFilter(std::string_view sentence, std::string_view word, char16_t change) {
    std::string masked(sentence);
    if (word.empty()) return masked;
    const std::string mask = engine::ToUtf8(std::u16string(engine::CountUtf16(word), change));
    for (std::size_t at = 0; (at = masked.find(word, at)) != masked.npos; at += mask.size()) {
        masked.replace(at, word.size(), mask);
    }
    return masked;
}

}  // namespace game::GameTableManager
