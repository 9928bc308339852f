#include "packer/Tables.h"

#include <filesystem>
#include <set>

namespace packer {
namespace {

constexpr const char* kLanguages[]{"nl", "en", "fr", "de", "it", "jp", "kr",
                                   "pl", "pt", "ru", "es", "tr", "cn", "tw"};

}  // namespace

void AddTables(Pack& pack, const std::string& folder) {
    std::set<std::string> names;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.is_regular_file()) names.insert(file.path().lexically_relative(folder));
    }
    const auto add = [&](const std::string& name, const std::string& source) {
        const bool isBuiltIn = name.starts_with("builtin/");
        pack.AddFile(isBuiltIn ? "builtin/tables" + name.substr(name.find('/')) : "tables/" + name,
                     folder + "/" + source);
    };
    for (const std::string& name : names) {
        add(name, name);
        if (!name.ends_with("_en.csv")) continue;
        for (const std::string code : kLanguages) {
            const std::string other = name.substr(0, name.size() - 6) + code + ".csv";
            if (!names.contains(other)) add(other, name);
        }
    }
}

}  // namespace packer
