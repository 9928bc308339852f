#include "packer/Tables.h"

#include <filesystem>

#include "game/tables/TableCheck.h"
#include "game/tables/TextTables.h"
#include "packer/Work.h"

namespace packer {

void AddTables(Pack& pack, const std::string& folder) {
    if (!std::filesystem::exists(folder)) return;
    game::TableFiles tables;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (!file.is_regular_file()) continue;
        std::string& text = tables[file.path().lexically_relative(folder)];
        if (const engine::Error error = ReadFile(file.path(), text)) pack.Refuse(file.path().string(), error);
    }
    for (const std::string& fault : game::CheckTables(tables)) pack.Refuse(folder, {fault});

    const auto add = [&](const std::string& name, const std::string& source) {
        const bool isBuiltIn = name.starts_with("builtin/");
        pack.AddFile(isBuiltIn ? "builtin/tables" + name.substr(name.find('/')) : "tables/" + name,
                     folder + "/" + source);
    };
    for (const auto& [name, text] : tables) {
        add(name, name);
        if (!name.ends_with("_en.csv")) continue;
        for (const std::string_view code : game::kCountryCodes) {
            const std::string other = name.substr(0, name.size() - 6) + std::string(code) + ".csv";
            if (!tables.contains(other)) add(other, name);
        }
    }
}

}  // namespace packer
