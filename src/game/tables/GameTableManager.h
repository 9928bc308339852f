#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Function.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "game/foundation/Singleton.h"
#include "game/tables/BlockTables.h"
#include "game/tables/CSVReader.h"
#include "game/tables/ItemTables.h"
#include "game/tables/QuestTables.h"
#include "game/tables/ResourceTables.h"
#include "game/tables/SkillTables.h"
#include "game/tables/StageTables.h"
#include "game/tables/TableRow.h"

namespace game {

struct AccountConfiguration;
struct AttendancePresentTable;
struct AttendanceTable;
struct CollectGoodsTable;
struct CollectGroupTable;
struct ContentsConfiguration;
struct EventBingoRewardTable;
struct EventNightShiftTable;
struct EventWaffleGachaTable;
struct EventWaffleTable;
struct GoodsShowWidgetTable;
struct OvaTable;
struct ReturnGiftTable;
struct StoryTable;
struct SystemConfiguration;
struct TutorialTable;

// The registry of all data tables: rows by record type and row index, in table order, and what is derived
// from them. Looking up a row answers with nothing while its table isn't there, and never allocates.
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
    const TableRows<T>& RowsOf() const {  // none if there is no such table
        static const TableRows<T> kNone;
        const TableRows<T>* rows = FindTable<T>();
        return rows ? *rows : kNone;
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
        std::optional<TableRows<T>> rows = ReadTable<T>(fileName);
        if (rows) AddRows(std::move(*rows));
        return rows.has_value();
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

    // Takes the place of the game's content: gives the text of a table file, such as "tables/shop.csv", or
    // nothing.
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

    // --- Texts (.Texts), in the language of LocailManager

    void LoadBuiltInTextTable();
    void LoadTextTables();
    void LoadLocalilFontTable();
    void LoadFilterTables();
    void LoadLocailTable();         // all of the content bundle's
    void LoadReourceLocailTable();  // the built-in ones anew, after a language change
    void ReloadTextTable();

    // Empty when there is no such text. Indexes from 100000000 on are built in, all others come with the
    // content. Who keeps a text over time copies it: it goes when the tables load anew.
    static const std::string& GetText(int index);
    // The resource of a window; below mStartBundleIndex built in.
    Row<iUIPrefab> GetPrefabData(int index) const;
    static constexpr int mStartBundleIndex = 30000;

    // What names and other inputs must not hold: wide blanks, emoji, forbidden words.
    static bool CheckingSpecialText(std::string_view txt);
    static bool CheckingEmoji(std::string_view txt);
    bool ContainsFilter(std::string_view sentence,
                        std::string& sOutFilterMessage) const;  // in any letter case
    bool CompareFilter(std::string_view sentence) const;        // it is one, but for blanks around it
    std::string ChangeFilter(std::string_view sentence, char16_t change) const;  // masks them, in exact case
    static std::string ChangeFilter(std::string_view sentence, std::string_view word, char16_t change);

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
    // Whether an explosion reaches no cell but its own.
    bool IsSelfExplodeRange(int explodeRangeIndex) const;

    ComplimentType GetComplimentTypeByCount(int consecutiveCount) const;
    int GetComplimentTypeByScore(ComplimentType type) const;
    // How many blocks a rainbow block turns into special ones, and into which.
    int RainbowSpecialBlocksSwapingCount(int totalCount) const;
    int RainbowSpecialBlocksRandomMatch(int blockID, engine::Random& random) const;
    // What the weight of one colour grows by after so many defeats in a row.
    int GetContsDefeatsBonusProb(int defeatCount) const;

    // --- Items, draws and skill items (.Items)

    void LoadItemTable();
    void ItemTableWrapping();
    void GachaTableWrapping();
    void SkillItemTableWrapping() {}

    const RowList<ItemTable>* GetItemListOfType(ItemType type) const;
    int GetItemListCountOfType(ItemType type) const;
    Row<ItemTable> GetItemTable(int index) const;

    const RowList<GachaTable>* GetGachaGroup(int group) const;
    RowList<GachaTable> GetGachaGroupAvailableItem(int group) const;
    // One of the group by weight; nothing, and no draw, when there is none.
    Row<GachaTable> GetRandomGacha(int group, engine::Random& random) const;

    // Override single values from the next load on; the first for an item stays.
    void SetItemConfigData(const ItemConfigData& config) { mItemConfigData.Add(config.id, config); }
    void SetGachaConfigData(const GachaConfigData& config) { mGachaConfigData.Add(config.id, config); }

    // A zero row where there is no such item.
    Row<ItemTable> GetSkillItemInfo(int id) const;
    RowList<ItemTable> GetStartSkillItemInfos() const;
    RowList<ItemTable> GetIngameSkillItemInfos() const;
    ShopTabTalbeType GetSkillItemTab(int id) const;

    // --- Stages (.Stages)

    void LoadStageTable();
    void StageTableWrapping();
    void NormalMaxStageSchedualeWrapping();
    void StageRewardWrapping();

    int GetStartStage() const;
    int GetNormalMaxStage() const;             // the last stage there is
    std::int16_t GetMaxStageIndex() const;     // the last one that is open by now
    std::int16_t GetStageRewardStage() const;  // whose reward comes next
    Row<StageTableBase> GetStageTable(StageModeType type, int index) const;
    const RowList<ChallengeRankingRward>& GetRankingReardList() const { return mRankingRwardList; }

    // --- The shop (.Shop). What is sold out goes last; the lists are ordered when they are built.

    void LoadShopTable();
    void ShopTableWrapping();
    void ShopTableSortingAll();
    static int ShopWrppingTableSorting(const ShopTable& x, const ShopTable& y);  // below 0: x first
    static bool BuyAllShopItem(const ShopTable& table);                          // sold out

    int GetShopTableCount(ShopTabTalbeType shopTabTable) const;
    Row<ShopTable> GetTabShopTable(ShopTabTalbeType tab, int index) const;
    const RowList<ShopTable>& GetTabShopTableList(ShopTabTalbeType tab) const;

    void ShopAllBadgeRefrsh();
    void SetShopBadgAllCheck() { ShopAllBadgeRefrsh(); }
    void SetShopBadgCheck(int index);
    void SetShopBadgeCheck(ShopTabTalbeType tab);

    RowList<ShopTable> mInAppPurchaseList;                    // what the store sells for money
    engine::OrderedMap<int, ShopConfigData> mShopConfigData;  // overrides, from the next build on
    std::int64_t mRefresShopBadgeRefreshTime =
        0;  // Unix seconds at which something free comes back; 0: nothing

    // --- Quests and skills (.Quests)

    void LoadQuestTable();
    void WrapperQuestTable();
    void SetAddMissionGroupList(const Row<QuestTable>& table);
    const TableRows<QuestTable>* GetQuestTable(QuestType type) const;
    // One mission of each group that the player doesn't have yet.
    RowList<QuestTable> CreateDataQuestList(std::span<const int> haveGroupList, engine::Random& random) const;
    void CreateRandomQuest(int group, RowList<QuestTable>& quests, engine::Random& random) const;
    int GetMissionGroupCount() const { return static_cast<int>(mMissionsGroup.size()); }

    void LoadSkillTable();
    void WrapperSkillTable();
    // What can't be read is 0.
    static std::vector<int> EnumParser(const engine::EnumInfo& type, std::span<const std::string> str);
    static std::vector<int> intParser(std::span<const std::string> str);
    Row<SkillWappingTable> GetSkillWappingTable(int index) const;

    // --- Events (.Events), in the order in which they are shown

    void LoadContentEventTable();
    void WrappingBingoQuest();
    void WrappingBingoReward();
    void WrappingWaffle();
    void WrappingNightShift();
    static void BingoQuestSorting(RowList<QuestBaseTable>& questList);
    static void BingoRewardSorting(RowList<EventBingoRewardTable>& questList);

    const RowList<QuestBaseTable>* GetBingoQuestTable(int group) const;
    const RowList<EventBingoRewardTable>* GetBingoRewardTable(std::int64_t group) const;
    const RowList<EventWaffleTable>& GetWaffleTable() const { return mWaffleAddRewardTabls; }
    const RowList<EventWaffleGachaTable>& GetWaffleGachaTable() const { return mWaffleGachaRewardTabls; }
    const RowList<EventNightShiftTable>& GetNightShiftTable() const { return mLightShiftAddRewardTabls; }
    int mMaxBingoDay = 0;

    // --- Attendance and collection (.Attendance)

    void LoadAttendanceTable();
    void SetReturnGiftTable();
    void SetAttendanceTable();
    void AttendancePresentTableWrapping();
    const TableRows<AttendanceTable>* GetDicAttendanceWeek(int attendance,
                                                           int week) const;  // by weekday, 1 to 7
    const RowList<AttendancePresentTable>& GetAttendancePresentTable() const { return mPresentWrappingTable; }
    const RowList<ReturnGiftTable>& GetReturnGiftTables() const { return mReturnGiftWrappingTable; }
    int mStartAttendaceIndex = 0;  // the first row of all; 0: none

    void LoadCollectGoodsTable();
    void WrappingCollectGoodsTable();
    RowList<CollectGroupTable> GetOpenCollectGroupCount() const;  // the groups themselves
    bool IsOpenCollectGroup(const CollectGroupTable& group) const;
    RowList<CollectGoodsTable> GetGoodsListFromGroup(int groupId) const;
    int GetMaxGoodsCntFromGroup(int groupId) const;
    std::string GetPieceTypeName(int pieceTypeNum) const;
    int GetTotalPieceCntFromGoods(int goodsId) const;

    // --- Story, tutorials, preloading, widgets, films (.Story)

    void LoadUIPrefabTable();
    void PreLoadingDataWrpping();
    void PreLoadingDataWrpping(const Row<iUIPrefab>& info);
    const RowList<iUIPrefab>* GetUIPreLoadingData(PreLoadType preLoad) const;

    void LoadEffectTable();
    void EffectTableWrapping();
    std::vector<int> mPreStageLoading, mPreLobbyLoading;  // effects

    void LoadStoryTable();
    void StroyWrapping();
    const engine::OrderedMap<int, RowList<StoryTable>>& GetStoryGroupTable() const { return StoryGroupTable; }
    const RowList<StoryTable>* GetStoryGroupTable(int index) const;
    void LoadCharacterTable() {}

    void LoadWidgetSwitchTable();
    void WrapWidgetSwitchTable();
    Row<GoodsShowWidgetTable> GetWidgetSwitchTable(std::string_view prefabName) const;

    void LoadTutorialTable();
    void WrappingStageStartTutorial();
    // A zero row for a stage without a tutorial.
    Row<TutorialTable> GetStageStartTutorial(int stageIndex) const;
    Row<TutorialTable> GetStageEndTutorial(int stageIndex) const;
    const RowList<TutorialTable>& GetStageStartTutorials() const { return mStageStartTutorial; }

    void LoadOvaTable();
    RowList<OvaTable> GetOvaTables() const;
    RowList<OvaTable> GetOvaTables(int chrId) const;  // with this character
    Row<OvaTable> GetOvaTableForStageIndex(int stageId) const;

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

    // Nothing if the content bundle has no such file, or if it is no such table.
    template <class T>
    std::optional<TableRows<T>> ReadTable(std::string_view fileName) const {
        const std::optional<std::string> text = LoadText(fileName, false);
        if (!text || !CSVReader::IsTable<T>(*text, fileName)) return std::nullopt;
        return CSVReader::Read<T>(*text);
    }
    std::optional<std::string> LoadText(std::string_view fileName, bool isBuiltIn) const;
    static std::string PathWithoutExtension(std::string_view fileName);

    engine::OrderedMap<const engine::ClassInfo*, std::unique_ptr<AnyTable>> mTableMap;
    TextLoader mLoadBundleText;
    TextLoader mLoadBuiltInText;

    engine::OrderedMap<BlockColor, int> mBlockColors;
    engine::OrderedMap<BlockMatchType, std::vector<Row<BlockMatchData>>> mBlockMatchs;
    engine::OrderedMap<int, RowList<BlockData>> mBlockRecipes;  // by pattern index

    engine::OrderedMap<ItemType, RowList<ItemTable>> ItemTypeTable;
    engine::OrderedMap<int, RowList<GachaTable>> GachaTypeTable;
    engine::OrderedMap<int, int> GachaTypeTotalProbability;
    engine::OrderedMap<int, ItemConfigData> mItemConfigData;
    engine::OrderedMap<int, GachaConfigData> mGachaConfigData;
    engine::OrderedMap<int, ShopTabTalbeType> mDicSkillItemShopTab;
    engine::OrderedMap<int, RowList<ShopTable>> ShopOfTapTable;

    RowList<StageScheduleTable> mNormalMaxStageSchedualeList;
    RowList<StageRewardTable> mStageRewardList;
    RowList<ChallengeRankingRward> mRankingRwardList;

    TableRows<QuestTable> mAchievements, mMissions;
    engine::OrderedMap<int, RowList<QuestTable>> mMissionsGroup;
    TableRows<SkillWappingTable> mSkillTable;

    engine::OrderedMap<int, RowList<QuestBaseTable>> mDayBingoQuest;
    engine::OrderedMap<std::int64_t, RowList<EventBingoRewardTable>> mDayBingoReward;
    RowList<EventWaffleTable> mWaffleAddRewardTabls;
    RowList<EventWaffleGachaTable> mWaffleGachaRewardTabls;
    RowList<EventNightShiftTable> mLightShiftAddRewardTabls;

    engine::OrderedMap<int, engine::OrderedMap<int, TableRows<AttendanceTable>>> mAttendanceTable;
    RowList<AttendancePresentTable> mPresentWrappingTable;
    RowList<ReturnGiftTable> mReturnGiftWrappingTable;
    engine::OrderedMap<int, TableRows<CollectGoodsTable>> mDicGoodsTable;

    engine::OrderedMap<PreLoadType, RowList<iUIPrefab>> mUIPreLoading;
    engine::OrderedMap<int, RowList<StoryTable>> StoryGroupTable;
    engine::OrderedMap<std::string, Row<GoodsShowWidgetTable>> mGoodsShowWidget;
    RowList<TutorialTable> mStageStartTutorial, mStageEndTutorial;
};

}  // namespace game
