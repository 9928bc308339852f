#include "engine/core/Enum.h"

#include <charconv>
#include <cstdlib>
#include <string>

#include "engine/core/Log.h"

namespace engine {
namespace {

std::string_view Trim(std::string_view text) {
    const std::size_t first = text.find_first_not_of(" \t\n");
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(" \t\n") - first + 1);
}

}  // namespace

EnumInfo::EnumInfo(std::string_view enumName, std::string_view definition) : name(enumName) {
    std::int64_t value = -1;
    while (!definition.empty()) {
        const std::size_t comma = definition.find(',');
        const std::string_view member = definition.substr(0, comma);
        definition = comma == definition.npos ? std::string_view{} : definition.substr(comma + 1);

        const std::size_t equals = member.find('=');
        ++value;
        if (equals != member.npos) {
            const std::string_view number = Trim(member.substr(equals + 1));
            const char* end = number.data() + number.size();
            if (std::from_chars(number.data(), end, value).ptr != end) {
                LogError("ENUM " + std::string(name) + ": not a plain number: " + std::string(number));
                std::abort();  // a fault of the program, seen at its first run
            }
        }
        if (const std::string_view memberName = Trim(member.substr(0, equals)); !memberName.empty()) {
            members.push_back({memberName, value});
        }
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
