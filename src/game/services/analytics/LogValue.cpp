#include "game/services/analytics/LogValue.h"

#include <algorithm>

#include "game/tables/ConfigurationTables.h"

namespace game {

void LogValue::Initialize() {
    *this = {};
    SkillItemUseCntClear();
}

void LogValue::SkillItemUseCntClear() {
    SkillItemUseCnts.assign(mSkillItemMax, 0);
}

void LogValue::SkillItemUse(int index) {
    const auto& conf = GameTableManager::ContentsConf();
    if (SkillItemUseCnts.empty()) SkillItemUseCntClear();
    if (SetSkillItemUseCount(conf->stagereadyitem, index, 0)) return;
    SetSkillItemUseCount(conf->ingamestageitem, index, mSkillItemMax / 2);
}

bool LogValue::SetSkillItemUseCount(std::span<const int> list, int index, int startIndex) {
    const auto found = std::find(list.begin(), list.end(), index);
    if (found == list.end()) return false;
    const std::size_t slot = static_cast<std::size_t>(startIndex + (found - list.begin()));
    if (slot < SkillItemUseCnts.size()) ++SkillItemUseCnts[slot];
    return true;
}

std::string LogValue::GetSkillItemUseCntConvertString() {
    if (SkillItemUseCnts.empty()) SkillItemUseCntClear();
    std::string text;
    for (const std::uint8_t count : SkillItemUseCnts) {
        text += (text.empty() ? "" : ".") + std::to_string(count);
    }
    return text;
}

}  // namespace game
