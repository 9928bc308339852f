#include "game/foundation/EnumUtil.h"

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace game {
namespace {

std::optional<int> FindMember(const engine::EnumInfo& info, std::string_view name, bool ignoreCase) {
    for (const engine::EnumInfo::Member& member : info.members) {
        if (ignoreCase ? engine::EqualsIgnoringCase(member.name, name) : member.name == name) {
            return static_cast<int>(member.value);
        }
    }
    return {};
}

}  // namespace

std::optional<int> EnumUtil::Read(const engine::EnumInfo& info, std::string_view value, bool ignoreCase) {
    value = engine::Trim(value);
    if (value.empty()) return {};
    if (std::string_view("0123456789+-").find(value.front()) != std::string_view::npos) {
        return engine::ReadNumber<int>(value);
    }
    int combined = 0;
    for (const std::string_view name : engine::Split(value, ",")) {
        const std::optional<int> member = FindMember(info, engine::Trim(name), ignoreCase);
        if (!member) return {};
        combined |= *member;
    }
    return combined;
}

}  // namespace game
