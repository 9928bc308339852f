#include "packer/Tables.h"

#include <filesystem>
#include <functional>
#include <map>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/tables/TableCheck.h"
#include "game/tables/TextTables.h"
#include "packer/Work.h"

namespace packer {
namespace {

// What the tables name although nobody has made it yet, a name a line.
class ToCome {
  public:
    explicit ToCome(const std::string& path) {
        std::string text;
        if (ReadFile(path, text)) return;
        for (const std::string_view line : engine::SplitLines(text)) mIsMissed[std::string(line)] = false;
    }

    bool Covers(const std::string& name) {
        const auto line = mIsMissed.find(name);
        return line != mIsMissed.end() && (line->second = true);
    }

    void TellWhatHasCome() const {
        for (const auto& [line, isMissed] : mIsMissed) {
            if (!isMissed) engine::LogWarning("to-come.txt: " + line + " is there, or no table names it");
        }
    }

  private:
    std::map<std::string, bool> mIsMissed;
};

void CheckTables(Pack& pack, const std::string& folder, const game::TableTexts& tables) {
    ToCome toCome(folder + "/../to-come.txt");
    std::function<bool(const std::string&)> exists = [&](const std::string& name) {
        return pack.Has(name) || toCome.Covers(name);
    };
    const bool isAllThere = pack.IsSound();  // else what the tables miss is no fault of theirs
    if (!isAllThere) exists = nullptr;
    for (const std::string& fault : game::CheckTables(tables, exists)) pack.Refuse(folder, {fault});
    if (isAllThere) toCome.TellWhatHasCome();
}

}  // namespace

void AddTables(Pack& pack, const std::string& folder) {
    game::TableTexts tables;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (!file.is_regular_file()) continue;
        std::string bytes;
        if (const engine::Error error = ReadFile(file.path(), bytes))
            pack.Refuse(file.path().string(), error);
        std::string text = engine::DecodeText(bytes);
        if (engine::ToUtf8(engine::ToUtf16(text)) != text) {
            pack.Refuse(file.path().string(), {"is no Unicode text: save it as UTF-8"});
        }
        tables[file.path().lexically_relative(folder)] = std::move(text);
    }
    CheckTables(pack, folder, tables);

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
