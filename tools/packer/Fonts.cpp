#include "packer/Fonts.h"

#include <filesystem>
#include <set>
#include <vector>

#include "engine/assets/FontList.h"
#include "engine/core/Json.h"
#include "packer/Work.h"

using engine::Error;

namespace packer {
namespace {

constexpr char kDraftFolder[] = "/usr/share/fonts/truetype/dejavu/", kDraftFile[] = "DejaVuSans.ttf";

std::string FindFontFile(const std::string& name, const std::string& packages) {
    for (const std::string& folder :
         {packages + "/@fontsource/fredoka/files/", packages + "/@fontsource/nunito/files/",
          std::string("/usr/share/fonts/opentype/noto/")}) {
        if (std::filesystem::exists(folder + name)) return folder + name;
    }
    return {};
}

// One plain font takes the place of all.
void AddDrafts(Pack& pack, const std::string& folder) {
    const std::string name = "fonts/draft.font",
                      content = std::string("{\"files\": [{\"file\": \"") + kDraftFile + "\"}]}";
    pack.Make({{name, folder, content, [&](const std::string& path) { return WriteFile(path, content); }}});
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        pack.AddMade("fonts/" + entry.path().filename().string(), name);
    }
    pack.AddFile(std::string("fonts/") + kDraftFile, std::string(kDraftFolder) + kDraftFile);
}

}  // namespace

void AddFonts(Pack& pack, const std::string& folder, const std::string& packages) {
    if (packages.empty()) return AddDrafts(pack, folder);
    std::set<std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        const std::string path = entry.path();
        std::string text;
        engine::FontList font;
        Error error = ReadFile(path, text);
        if (!error) error = engine::ReadJson(text, font);
        if (error) pack.Refuse(path, error);
        for (const engine::FontList::File& file : font.files) {
            if (FindFontFile(file.file, packages).empty()) pack.Refuse(path, {"no font file " + file.file});
            files.insert(file.file);
        }
        pack.AddFile("fonts/" + entry.path().filename().string(), path);
    }
    for (const std::string& file : files) pack.AddFile("fonts/" + file, FindFontFile(file, packages));
}

}  // namespace packer
