#include "game/tables/TableCheck.h"

#include <algorithm>
#include <set>
#include <string_view>

#include "engine/core/Format.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/tables/AttendanceTables.h"
#include "game/tables/BlockTables.h"
#include "game/tables/CSVReader.h"
#include "game/tables/CollectionTables.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/EventTables.h"
#include "game/tables/ItemTables.h"
#include "game/tables/QuestTables.h"
#include "game/tables/ResourceTables.h"
#include "game/tables/SkillTables.h"
#include "game/tables/StageTables.h"
#include "game/tables/StoryTables.h"
#include "game/tables/TextTables.h"
#include "game/tables/TutorialTables.h"

namespace game {
namespace {

using engine::ClassInfo;
using engine::TypeInfo;
using engine::TypeKind;

// A column whose numbers are indexes of another table's rows; 0 is none. Or one that names other things: then
// "{0}" in the target stands for the cell.
struct Link {
    std::string_view column;
    std::string_view target;
};

struct Rule {
    std::string_view file;
    const ClassInfo& record;
    std::vector<Link> links{};
    const ClassInfo* settings = nullptr;  // the record whose fields the rows set; links are by field then
};

const std::vector<Rule>& Rules() {
    static const std::vector<Rule> rules{
        {"builtin/config_account.csv",
         engine::ClassOf<ConfigurationData>(),
         {{"collectGroupInit", "collect_group.csv"},
          {"collectGoodsInit", "collect_goods.csv"},
          {"avatarInit", "avatar.csv"},
          {"itemIdInit", "item.csv"}},
         &engine::ClassOf<AccountConfiguration>()},
        {"builtin/text_system_en.csv", engine::ClassOf<ResourceTextTable>()},
        {"builtin/sound.csv", engine::ClassOf<ResourceSoundData>(), {{"name", "sounds/{0}"}}},
        {"builtin/uiprefab.csv", engine::ClassOf<ResourceUIPrefabTable>(), {{"path", "{0}"}}},
        {"builtin/europe.csv", engine::ClassOf<EuropeTable>()},
        {"config_BE.csv",
         engine::ClassOf<ConfigurationData>(),
         {{"rainbowSpecialBlocksMatchs", "block.csv"},
          {"awardSpecialBlocks", "block.csv"},
          {"mainStageRange", "stage_normal.csv"}},
         &engine::ClassOf<SystemConfiguration>()},
        {"config_FE.csv",
         engine::ClassOf<ConfigurationData>(),
         {{"freeGold", "shop.csv"},
          {"attendanceId", "item.csv"},
          {"stagereadyitem", "item.csv"},
          {"ingamestageitem", "item.csv"},
          {"adBoostSpecialBlock", "block.csv"},
          {"challengeTitleString", "text_en.csv"},
          {"collectRewardId", "item.csv"},
          {"heartUnlimit", "item.csv"},
          {"adRemove", "item.csv"}},
         &engine::ClassOf<ContentsConfiguration>()},
        {"text_en.csv", engine::ClassOf<TextTable>()},
        {"text_server_en.csv", engine::ClassOf<TextTable>()},
        {"font.csv",
         engine::ClassOf<ResourceFontTable>(),
         {{"font_num", "fonts/{0}"}, {"font_label", "fonts/{0}"}, {"font", "fonts/{0}"}}},
        {"text_filter_all.csv", engine::ClassOf<FilterTable>()},
        {"uiprefab.csv", engine::ClassOf<UIPrefabTable>(), {{"path", "{0}"}}},
        {"stage.csv",
         engine::ClassOf<StageMapTable>(),
         {{"name", "text_en.csv"}, {"mapId", "levels/{0}.json"}}},
        {"stage_schedule.csv", engine::ClassOf<StageScheduleTable>(), {{"openStage", "stage_normal.csv"}}},
        {"stage_normal.csv",
         engine::ClassOf<NormalStageTable>(),
         {{"stage", "stage.csv"}, {"rewardId", "item.csv"}, {"bgmSound", "sound.csv"}}},
        {"stage_special.csv",
         engine::ClassOf<SpecialStageTable>(),
         {{"stage", "stage.csv"},
          {"rewardId", "item.csv"},
          {"starRewardId", "item.csv"},
          {"bgmSound", "sound.csv"}}},
        {"special_schedule.csv",
         engine::ClassOf<ChallengeSchedule>(),
         {{"specialStage", "stage_special.csv"}}},
        {"stage_special_reward.csv", engine::ClassOf<ChallengeRankingRward>(), {{"rewardId", "item.csv"}}},
        {"stage_reward.csv", engine::ClassOf<StageRewardTable>(), {{"stageIndex", "stage_normal.csv"}}},
        {"sound.csv", engine::ClassOf<SoundData>(), {{"name", "sounds/{0}"}}},
        {"block.csv",
         engine::ClassOf<BlockData>(),
         {{"name", "text_en.csv"},
          {"baseID", "block.csv"},
          {"refID", "block.csv"},
          {"cloneBlockID", "block.csv"},
          {"recipe", "block.csv"},
          {"matching", "block_match.csv"},
          {"explodeRange", "block_explode_range.csv"},
          {"genFX", "effect.csv"},
          {"destroyFX", "effect.csv"},
          {"attackFX", "effect.csv"},
          {"damageFX", "effect.csv"},
          {"explodeFX", "effect.csv"},
          {"transitionFX", "effect.csv"},
          {"icon", "sprites/{0}"},
          {"resource", "tiles/prefabs/{0}.prefab"}}},
        {"block_match.csv", engine::ClassOf<BlockMatchData>(), {{"sound", "sound.csv"}}},
        {"block_mix_hint.csv",
         engine::ClassOf<BlockMixhintData>(),
         {{"mixA", "block.csv"}, {"mixB", "block.csv"}}},
        {"block_explode_range.csv", engine::ClassOf<BlockExplodeRangeData>()},
        {"avatar.csv",
         engine::ClassOf<AvatarTable>(),
         {{"index", "item.csv"}, {"name", "text_en.csv"}, {"profileGameImg", "sprites/{0}"}}},
        {"require.csv", engine::ClassOf<RequireTable>()},
        {"skill.csv",
         engine::ClassOf<SkillTable>(),
         {{"index", "item.csv"},
          {"name", "text_en.csv"},
          {"icon", "sprites/{0}"},
          {"nextskill", "skill.csv"},
          {"actionId", "block.csv"}}},
        {"skill_directinggroup.csv",
         engine::ClassOf<SkillDirectingGroupTable>(),
         {{"index", "skill.csv"},
          {"directingGroup", "skill_directing.csv"},
          {"operationEffect", "effect.csv"},
          {"targetingSound", "sound.csv"},
          {"operationSound", "sound.csv"}}},
        {"skill_directing.csv",
         engine::ClassOf<SkillDirectingTable>(),
         {{"backgroundIndex", "skill_directing.csv"}, {"resourcePath", "characters/{0}"}}},
        {"quest.csv",
         engine::ClassOf<QuestTable>(),
         {{"next", "quest.csv"}, {"name", "text_en.csv"}, {"desc", "text_en.csv"}, {"rewardId", "item.csv"}}},
        {"item.csv",
         engine::ClassOf<ItemTable>(),
         {{"name", "text_en.csv"},
          {"desc", "text_en.csv"},
          {"package", "package.csv"},
          {"baseId", "item.csv"},
          {"icon", "sprites/{0}"},
          {"iconlist", "sprites/{0}"}}},
        {"piece.csv", engine::ClassOf<PieceTable>(), {{"imgBG", "sprites/{0}"}, {"imgTop", "sprites/{0}"}}},
        {"gacha.csv", engine::ClassOf<GachaTable>(), {{"itemId", "item.csv"}}},
        {"package.csv",
         engine::ClassOf<PackageTable>(),
         {{"content", "item.csv"}, {"shopImg", "sprites/{0}"}}},
        {"shop.csv", engine::ClassOf<ShopTable>(), {{"itemId", "item.csv"}, {"itemIndex", "item.csv"}}},
        {"shake.csv", engine::ClassOf<CameraShakeTable>()},
        {"effect.csv",
         engine::ClassOf<EffectTable>(),
         {{"fxSound", "sound.csv"}, {"fxResource", "effects/prefabs/{0}.prefab"}}},
        {"return_gift.csv", engine::ClassOf<ReturnGiftTable>(), {{"giftId", "item.csv"}}},
        {"attendance.csv",
         engine::ClassOf<AttendanceTable>(),
         {{"next", "attendance.csv"}, {"rewardId", "item.csv"}}},
        {"atten_present.csv",
         engine::ClassOf<AttendancePresentTable>(),
         {{"rewardId", "item.csv"}, {"rewardId2", "item.csv"}}},
        {"collect_group.csv",
         engine::ClassOf<CollectGroupTable>(),
         {{"groupPrefab", "ui/prefabs/storage/{0}.prefab"}, {"nameImg", "sprites/{0}"}}},
        {"collect_goods.csv",
         engine::ClassOf<CollectGoodsTable>(),
         {{"group", "collect_group.csv"},
          {"pieceType", "collect_piece.csv"},
          {"collectGoodsImg", "sprites/{0}"},
          {"collectImg", "sprites/{0}"},
          {"itemIndex", "item.csv"}}},
        {"collect_piece.csv", engine::ClassOf<CollectPieceTable>(), {{"pieceImg", "sprites/{0}"}}},
        {"story.csv", engine::ClassOf<StoryTable>(), {{"script", "text_en.csv"}, {"sound", "sound.csv"}}},
        {"widget_switch.csv", engine::ClassOf<GoodsShowWidgetTable>()},
        {"e_run.csv", engine::ClassOf<EventRunTable>(), {{"rewardId", "item.csv"}}},
        {"e_booster.csv", engine::ClassOf<EventBoosterTable>(), {{"bomb", "block.csv"}}},
        {"e_bingo_quest.csv", engine::ClassOf<QuestBaseTable>(), {{"desc", "text_en.csv"}}},
        {"e_bingo_reward.csv",
         engine::ClassOf<EventBingoRewardTable>(),
         {{"rewardId", "item.csv"}, {"questList", "e_bingo_quest.csv"}, {"rewardBox", "sprites/{0}"}}},
        {"e_wake.csv", engine::ClassOf<EventWakeTable>(), {{"rewardId", "item.csv"}}},
        {"e_roulette.csv", engine::ClassOf<EventRouletteTable>(), {{"rewardId", "item.csv"}}},
        {"e_marble.csv", engine::ClassOf<EventMarble>(), {{"rewardId", "item.csv"}}},
        {"e_marble_board.csv", engine::ClassOf<EventMarbleBoard>(), {{"itemId", "item.csv"}}},
        {"e_fortune.csv", engine::ClassOf<EventFortuneTable>(), {{"rewardId", "item.csv"}}},
        {"e_capsule.csv", engine::ClassOf<EventCapsuleTable>(), {{"rewardId", "item.csv"}}},
        {"e_florist.csv", engine::ClassOf<EventFloristTable>(), {{"itemId", "item.csv"}}},
        {"e_magicpot.csv", engine::ClassOf<EventMagicpotTable>()},
        {"e_treasure.csv", engine::ClassOf<EventTreasureTable>()},
        {"e_nightshift.csv", engine::ClassOf<EventNightShiftTable>(), {{"rewardId", "item.csv"}}},
        {"e_nightshift_quest.csv", engine::ClassOf<EventNightShiftQuestTable>(), {{"rewardId", "item.csv"}}},
        {"e_waffle.csv", engine::ClassOf<EventWaffleTable>(), {{"rewardId", "item.csv"}}},
        {"e_waffle_gacha.csv", engine::ClassOf<EventWaffleGachaTable>()},
        {"e_block_collect.csv",
         engine::ClassOf<EventBlockCollectTable>(),
         {{"eventFx", "effect.csv"}, {"eventSprite", "sprites/{0}"}}},
        {"tutorial.csv",
         engine::ClassOf<TutorialTable>(),
         {{"tutorialStart", "stage_normal.csv"},
          {"tutorialEnd", "stage_normal.csv"},
          {"step", "tutorialStep.csv"},
          {"iconimg", "sprites/{0}"}}},
        {"tutorialStep.csv", engine::ClassOf<TutorialStepTable>(), {{"dialogue", "text_en.csv"}}},
        {"tutorialStory.csv", engine::ClassOf<TutorialStoryTable>(), {{"stringArray", "text_en.csv"}}},
        {"tutorialPage.csv",
         engine::ClassOf<TutorialPageTable>(),
         {{"desc", "text_en.csv"}, {"fileName", "sprites/{0}"}}},
        {"ova.csv", engine::ClassOf<OvaTable>(), {{"name", "text_en.csv"}}},
    };
    return rules;
}

// "text_kr.csv" follows the rule of "text_en.csv", and so on.
const Rule* RuleOf(std::string_view file) {
    for (const Rule& rule : Rules()) {
        const std::size_t code = rule.file.find("en.csv");
        const bool hasCode = code != rule.file.npos && file.size() == rule.file.size();
        if (file == rule.file || (hasCode && file.substr(0, code) == rule.file.substr(0, code))) return &rule;
    }
    return nullptr;
}

// The pieces of a cell that are converted one by one.
std::vector<std::string_view> Values(const TypeInfo& type, std::string_view cell) {
    if (type.kind != TypeKind::List) return {cell};
    while (cell.starts_with('{')) cell.remove_prefix(1);
    while (cell.ends_with('}')) cell.remove_suffix(1);
    return cell.empty() ? std::vector<std::string_view>{} : engine::Split(cell, ",");
}

bool IsValue(const TypeInfo& type, std::string_view piece) {
    switch (type.kind) {
        case TypeKind::Integer: {
            const auto number = engine::ReadNumber<std::int64_t>(piece);
            std::int64_t place = 0;
            return number && static_cast<const engine::IntegerType&>(type).Store(&place, *number);
        }
        case TypeKind::Float: return engine::ReadNumber<double>(piece).has_value();
        case TypeKind::Enumeration:
            return static_cast<const engine::EnumerationType&>(type)
                .info()
                .Find(engine::Trim(piece))
                .has_value();
        case TypeKind::List: {  // of vectors: one of their numbers, in brackets at the ends
            while (piece.starts_with('(')) piece.remove_prefix(1);
            while (piece.ends_with(')')) piece.remove_suffix(1);
            return engine::ReadNumber<double>(piece).has_value();
        }
        default: return true;
    }
}

class TableChecker {
  public:
    TableChecker(const TableFiles& files, const std::function<bool(const std::string&)>& exists)
        : mFiles(files), mExists(exists) {}

    std::vector<std::string> Check() {
        for (const Rule& rule : Rules()) {
            if (!mFiles.contains(std::string(rule.file))) Report(rule.file, "is missing");
        }
        for (const auto& [file, text] : mFiles) CollectIndexes(file, text);
        for (const auto& [file, text] : mFiles) {
            const Rule* rule = RuleOf(file);
            rule ? CheckFile(*rule, file, text) : Report(file, "is no table of the game");
        }
        return std::move(mFaults);
    }

  private:
    void Report(std::string_view where, std::string_view what) {
        mFaults.push_back(std::string(where) + ": " + std::string(what));
    }

    void CollectIndexes(const std::string& file, std::string_view text) {
        std::vector<std::string_view> cells;
        for (const std::string_view line : engine::SplitLines(text)) {
            CsvReadHelper::GetColumn(line, cells);
            const auto index = engine::ReadNumber<int>(cells[0]);
            if (index && !mIndexes[file].insert(*index).second) {
                Report(file + ", row " + std::string(cells[0]), "stands there twice");
            }
        }
    }

    void CheckFile(const Rule& rule, const std::string& file, std::string_view text) {
        const std::vector<std::string_view> lines = engine::SplitLines(text);
        if (lines.empty()) return Report(file, "is empty");
        for (const int index : mIndexes[std::string(rule.file)]) {  // another language than English
            if (!mIndexes[file].contains(index)) Report(file, "has no row " + std::to_string(index));
        }
        std::vector<std::string_view> header, cells;
        CsvReadHelper::GetColumn(lines[0], header);
        const std::vector<CsvReadHelper::Column> columns =
            CsvReadHelper::GetFieldTypeList(*rule.record.details, header);
        for (std::size_t i = 0; i < header.size(); ++i) {
            if (!columns[i].isExact)
                Report(file + ", " + std::string(header[i]), "is no column of this table");
        }
        if (header[0] != "index") return Report(file, "must begin with the column index");

        for (std::size_t line = 1; line < lines.size(); ++line) {
            CsvReadHelper::GetColumn(lines[line], cells);
            const std::string row = file + ", row " + std::string(cells[0]);
            if (cells.size() != header.size()) {
                Report(row, "has " + std::to_string(cells.size()) + " cells, not " +
                                std::to_string(header.size()));
                continue;
            }
            if (rule.settings) {
                CheckSetting(rule, row, cells);
                continue;
            }
            for (std::size_t i = 0; i < cells.size(); ++i) {
                if (columns[i].field) CheckCell(rule, row, *columns[i].field, cells[i]);
            }
        }
    }

    // The columns are index, keyword and value.
    void CheckSetting(const Rule& rule, const std::string& row, const std::vector<std::string_view>& cells) {
        const engine::FieldInfo* field =
            cells.size() == 3 ? rule.settings->details->FindField(cells[1]) : nullptr;
        if (!field) return Report(row, "there is no such setting");
        CheckCell(rule, row, *field, cells[2]);
    }

    void CheckCell(const Rule& rule, const std::string& row, const engine::FieldInfo& field,
                   std::string_view cell) {
        std::string buffer;
        const TypeInfo& type = field.type->kind == TypeKind::List
                                   ? static_cast<const engine::ListType&>(*field.type).element
                                   : *field.type;
        const auto link = std::ranges::find(rule.links, field.name, &Link::column);
        for (const std::string_view piece : Values(*field.type, CsvReadHelper::CleanCell(cell, buffer))) {
            const std::string where = row + ", " + std::string(field.name);
            if (!IsValue(type, piece)) {
                Report(where, "can't be \"" + std::string(piece) + "\"");
            } else if (link != rule.links.end()) {
                CheckLink(where, link->target, piece);
            }
        }
    }

    void CheckLink(const std::string& where, std::string_view target, std::string_view piece) {
        if (target.find("{0}") == target.npos) {
            if (!HasRow(target, piece))
                Report(where, std::string(target) + " has no row " + std::string(piece));
        } else if (mExists && !piece.empty()) {
            const std::string name = engine::Format(target, piece);
            if (!mExists(name)) Report(where, "there is no " + name);
        }
    }

    bool HasRow(std::string_view table, std::string_view piece) const {
        const int index = engine::ReadNumber<int>(piece).value_or(0);
        const auto indexes = mIndexes.find(std::string(table));
        return index == 0 || (indexes != mIndexes.end() && indexes->second.contains(index));
    }

    const TableFiles& mFiles;
    const std::function<bool(const std::string&)>& mExists;
    std::map<std::string, std::set<int>> mIndexes;
    std::vector<std::string> mFaults;
};

}  // namespace

std::vector<std::string> CheckTables(const TableFiles& files,
                                     const std::function<bool(const std::string& name)>& exists) {
    return TableChecker(files, exists).Check();
}

}  // namespace game
