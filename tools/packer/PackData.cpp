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

// All that is packed as it is written: what lies beside the folders whose content is made into something
// else.
void AddFolders(Pack& pack, const std::string& data) {
    namespace fs = std::filesystem;
    const std::set<std::string> others{"art", "sound", "fonts", "tables", "levels"};
    for (const auto& folder : fs::directory_iterator(data)) {
        if (!folder.is_directory() || others.contains(folder.path().filename())) continue;
        for (const auto& file : fs::recursive_directory_iterator(folder)) {
            if (!file.is_regular_file() || file.path().extension() == ".md") continue;
            pack.AddFile(fs::relative(file.path(), data).string(), file.path());
        }
    }
}

}  // namespace

bool PackData(const std::string& data, const std::string& build, const std::string& packages) {
    Pack pack(build);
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
