#include "engine/core/Enum.h"

#include <cstdlib>
#include <string>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace engine {

EnumInfo::EnumInfo(std::string_view enumName, std::string_view definition) : name(enumName) {
    std::int64_t value = -1;
    for (const std::string_view member : Split(definition, ",")) {
        const std::size_t equals = member.find('=');
        ++value;
        if (equals != member.npos) {
            const std::optional<std::int64_t> number = ReadNumber<std::int64_t>(member.substr(equals + 1));
            if (!number) {
                LogError("ENUM " + std::string(name) + ": not a plain number: " + std::string(member));
                std::abort();  // a fault of the program, seen at its first run
            }
            value = *number;
        }
        members.push_back({Trim(member.substr(0, equals)), value});
    }
}

std::string_view EnumInfo::NameOf(std::int64_t value) const {
    for (const Member& member : members) {
        if (member.value == value) return member.name;
    }
    return {};
}

std::optional<std::int64_t> EnumInfo::Find(std::string_view memberName) const {
    for (const Member& member : members) {
        if (member.name == memberName) return member.value;
    }
    return std::nullopt;
}

}  // namespace engine
