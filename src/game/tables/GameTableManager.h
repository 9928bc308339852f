#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Function.h"
#include "engine/core/Routine.h"
#include "game/foundation/Singleton.h"
#include "game/tables/BlockTables.h"
#include "game/tables/CSVReader.h"
#include "game/tables/TableRow.h"

namespace game {

struct AccountConfiguration;
struct ContentsConfiguration;
struct SystemConfiguration;

// The registry of all data tables: rows by record type and row index, in table order, and what is derived
// from them. Lookups answer with nothing while a table isn't there, and never allocate.
//
// The sources follow the themes: .Loading, .Configuration, .Texts, .Blocks and so on; each loads its tables
// and answers the questions about them.
class GameTableManager : public Singleton<GameTableManager> {
  public:
    void Initialize() {}
    void Terminate();

    // --- Rows of any table. The static forms never make the registry.

    template <class T>
    const TableRows<T>* FindTable() const {
        const std::unique_ptr<AnyTable>* table = mTableMap.Find(&engine::ClassOf<T>());
        return table && (*table)->isRegistered ? &static_cast<const Table<T>&>(**table).rows : nullptr;
    }
    template <class T>
    Row<T> FindNullableData(int index) const {
        const TableRows<T>* rows = FindTable<T>();
        const Row<T>* row = rows ? rows->Find(index) : nullptr;
        return row ? *row : Row<T>();
    }
    template <class T>
    bool FindData(int index, Row<T>& row) const {
        row = FindNullableData<T>(index);
        return row;
    }
    // False for index 0, also if there is such a row.
    template <class T>
    bool ContainsKey(int index) const {
        const TableRows<T>* rows = FindTable<T>();
        return index != 0 && rows && rows->Contains(index);
    }
    template <class T>
    int GetTableCount() const {
        const TableRows<T>* rows = FindTable<T>();
        return rows ? static_cast<int>(rows->size()) : 0;
    }

    template <class T>
    static Row<T> GetNullableData(int index) {
        return IsInstance() ? Instance().FindNullableData<T>(index) : Row<T>();
    }
    template <class T>
    static bool GetData(int index, Row<T>& row) {
        row = GetNullableData<T>(index);
        return row;
    }
    template <class T>
    static bool IsContainsData(int index) {
        return IsInstance() && Instance().ContainsKey<T>(index);
    }
    template <class T>
    static bool IsContainsTable() {
        return IsInstance() && Instance().FindTable<T>();
    }

    // --- Filling the registry. Where an index is there already, the row that came first stays.

    template <class T>
    bool AddTable(std::string_view fileName) {  // from the content bundle
        const std::optional<std::string> text = LoadText(fileName, false);
        if (text) AddRows(CSVReader::Read<T>(*text));
        return text.has_value();
    }
    template <class T>
    bool AddTableFromResources(std::string_view fileName) {  // built into the app
        const std::optional<std::string> text = LoadText(fileName, true);
        std::optional<TableRows<T>> rows;
        if (text) rows = CSVReader::ReadFromResource<T>(*text, PathWithoutExtension(fileName));
        if (rows) AddRows(std::move(*rows));
        return rows.has_value();
    }
    template <class T>
    void AddRows(TableRows<T> rows) {
        std::unique_ptr<AnyTable>& table = mTableMap[&engine::ClassOf<T>()];
        if (!table) table = std::make_unique<Table<T>>();
        table->isRegistered = true;
        TableRows<T>& existing = static_cast<Table<T>&>(*table).rows;
        if (existing.empty()) {
            existing = std::move(rows);
        } else {
            for (auto& [index, row] : rows) existing.Add(index, std::move(row));
        }
    }
    template <class T>
    void AddRows(std::span<const T> rows) {
        TableRows<T> added;
        for (const T& row : rows) added.Add(row.index, Row<T>(std::make_shared<const T>(row)));
        AddRows(std::move(added));
    }

    // Drops the rows and keeps the table.
    template <class T>
    void ClearTextTable() {
        if (const std::unique_ptr<AnyTable>* table = mTableMap.Find(&engine::ClassOf<T>())) (*table)->Clear();
    }
    // False for the tables built into the app.
    static bool IsPatchData(const engine::ClassInfo& record);
    void ClearPatchData();

    // Gives the text of a table file, such as "tables/shop.csv", or nothing.
    using TextLoader = engine::Function<std::optional<std::string>(std::string_view path)>;
    void SetTextLoaders(TextLoader fromBundle, TextLoader builtIn);

    // --- Loading (.Loading): one group of tables a frame. A missing file is no error.

    static engine::Routine LoadResourcesTables();  // what is built into the app; once
    static engine::Routine LoadBundleTables();     // everything else; again after a language change

    // --- Configuration (.Configuration). Nothing until it was loaded, or when its file is missing.

    Row<AccountConfiguration> AccountConf;
    Row<SystemConfiguration> SystemConf;
    Row<ContentsConfiguration> ContentsConf;

    void LoadConfigurationTableFromResource();
    void LoadConfigurationTableFromBundle();

    // In seconds.
    int WebRequestTimeOut() const;
    int ReWebRequestTimeOut() const;
    int PlatformWebRequestTimeOut() const;
    int serverWebRequestTimeOut = 0;  // as the server info asks for; 0: it doesn't

    // --- Texts (.Texts)

    std::string countryCode = "en";  // the language whose text files are loaded

    void LoadBuiltInTextTable();
    void LoadTextTables();
    void LoadLocalilFontTable();
    void LoadFilterTables();
    void LoadLocailTable();         // all of the content bundle's
    void LoadReourceLocailTable();  // the built-in ones anew, after a language change
    void ReloadTextTable();

    // --- Blocks and matches (.Blocks)

    void LoadPuzzleTable();
    bool LoadBlockMatchTable(std::string_view fileName);
    bool LoadBlockMixhintTable(std::string_view fileName);
    void SetBlockMatches(std::span<const BlockMatchData> patterns);
    void IndexBlocks();  // after the block table has changed

    static Row<BlockData> GetBlockData(int index) { return GetNullableData<BlockData>(index); }
    // The first plain block of the colour in table order.
    Row<BlockData> GetBlockDataByColor(BlockColor color) const;
    std::optional<int> GetBlockIndexByColor(BlockColor color) const;
    std::vector<int> GetBlockIndexByType(BlockType type) const;

    // The pattern of highest priority that the counts reach; one of index 0 and priority -1 when none does,
    // nothing for a type without patterns.
    Row<BlockMatchData> GetMatchData(BlockMatchType type, std::span<const int> matchCounts) const;
    template <class Match>  // the board's; this room knows nothing of boards
    Row<BlockMatchData> GetMatchData(const Match& match) const {
        return match.includeShield ? nullptr : GetMatchData(match.matchType, match.matchCounts);
    }
    Row<BlockMatchData> GetSwapMatchData() const;
    const std::vector<Row<BlockMatchData>>* GetBlockMatchDatas(BlockMatchType type) const;
    // The special block that a match makes.
    template <class Match>
    Row<BlockData> GetMatchBlockData(const Match& match) const {
        return GetMatchBlockData(match.matchIndex, match.tileIndies);
    }
    Row<BlockData> GetMatchBlockData(int matchIndex, std::span<const int> blockIds) const;
    Row<BlockMixhintData> GetMixhintData(int mixA, int mixB) const;

    // --- The other groups of tables, each in the source of its theme

    void LoadUIPrefabTable();
    void LoadStageTable();
    void LoadSkillTable();
    void LoadQuestTable();
    void LoadItemTable();
    void LoadShopTable();
    void LoadEffectTable();
    void LoadAttendanceTable();
    void LoadCollectGoodsTable();
    void LoadStoryTable();
    void LoadWidgetSwitchTable();
    void LoadContentEventTable();
    void LoadTutorialTable();
    void LoadOvaTable();

  private:
    struct AnyTable {
        virtual ~AnyTable() = default;
        virtual void Clear() = 0;
        bool isRegistered = false;
    };
    // Stays where it is once made, so that whoever holds on to a table only ever finds it empty.
    template <class T>
    struct Table final : AnyTable {
        void Clear() override { rows.Clear(); }
        TableRows<T> rows;
    };

    std::optional<std::string> LoadText(std::string_view fileName, bool isBuiltIn) const;
    static std::string PathWithoutExtension(std::string_view fileName);

    engine::OrderedMap<const engine::ClassInfo*, std::unique_ptr<AnyTable>> mTableMap;
    TextLoader mLoadBundleText;
    TextLoader mLoadBuiltInText;

    engine::OrderedMap<BlockColor, int> mBlockColors;
    engine::OrderedMap<BlockMatchType, std::vector<Row<BlockMatchData>>> mBlockMatchs;
    engine::OrderedMap<int, std::vector<int>> mBlockRecipes;  // block ids by pattern index
};

}  // namespace game
