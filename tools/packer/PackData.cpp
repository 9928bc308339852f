#include "packer/PackData.h"

#include <filesystem>
#include <set>

#include "packer/Art.h"
#include "packer/Fonts.h"
#include "packer/Levels.h"
#include "packer/Pack.h"
#include "packer/Sounds.h"
#include "packer/Tables.h"

namespace packer {
namespace {

// Whose content is made into something else.
const std::set<std::string> kFoldersOfTheirOwn{"art", "fonts", "levels", "sound", "tables"};

// All that is packed as it is written.
void AddFolders(Pack& pack, const std::string& data) {
    namespace fs = std::filesystem;
    for (const auto& folder : fs::directory_iterator(data)) {
        if (!folder.is_directory() || kFoldersOfTheirOwn.contains(folder.path().filename())) continue;
        for (const auto& file : fs::recursive_directory_iterator(folder)) {
            if (!file.is_regular_file() || file.path().extension() == ".md") continue;
            pack.AddFile(fs::relative(file.path(), data).string(), file.path());
        }
    }
}

}  // namespace

bool PackData(const std::string& data, const std::string& build, const std::string& packages) {
    Pack pack(build);
    for (const std::string& folder : kFoldersOfTheirOwn) {
        if (!std::filesystem::is_directory(data + "/" + folder))
            pack.Refuse(data + "/" + folder, {"this folder is missing"});
    }
    if (!pack.IsSound()) return false;
    AddArt(pack, data + "/art", packages.empty() ? "" : packages + "/@lobehub/fluent-emoji-3d/assets");
    AddSounds(pack, data + "/sound", packages.empty());
    AddFonts(pack, data + "/fonts", packages);
    AddFolders(pack, data);
    AddLevels(pack, data);
    AddTables(pack, data + "/tables");  // the last one, as it knows what they may refer to then
    if (pack.IsSound()) pack.MakeBundles("data/assetbundles");
    return pack.IsSound();
}

}  // namespace packer
