#include "packer/Tables.h"

#include <filesystem>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/tables/TableCheck.h"
#include "game/tables/TextTables.h"
#include "packer/Work.h"

namespace packer {
namespace {

// What the tables name although nobody has made it yet. A line stands for all names that begin with it.
class ToCome {
  public:
    explicit ToCome(const std::string& path) {
        std::string text;
        if (ReadFile(path, text)) return;
        for (const std::string_view line : engine::SplitLines(text)) mIsMissed[std::string(line)] = false;
    }

    bool Covers(const std::string& name) {
        for (auto& [line, isMissed] : mIsMissed) {
            if (name.starts_with(line)) return isMissed = true;
        }
        return false;
    }

    void TellWhatHasCome() const {
        for (const auto& [line, isMissed] : mIsMissed) {
            if (!isMissed) engine::LogWarning("to-come.txt: nothing is missing in " + line);
        }
    }

  private:
    std::map<std::string, bool> mIsMissed;
};

}  // namespace

void AddTables(Pack& pack, const std::string& folder) {
    if (!std::filesystem::exists(folder)) return;
    game::TableTexts tables;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (!file.is_regular_file()) continue;
        std::string& text = tables[file.path().lexically_relative(folder)];
        if (const engine::Error error = ReadFile(file.path(), text)) pack.Refuse(file.path().string(), error);
    }
    ToCome toCome(folder + "/../to-come.txt");
    const auto exists = [&](const std::string& name) { return pack.Has(name) || toCome.Covers(name); };
    for (const std::string& fault : game::CheckTables(tables, exists)) pack.Refuse(folder, {fault});
    toCome.TellWhatHasCome();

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
