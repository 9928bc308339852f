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

constexpr const char* kDraftFile = "DejaVuSans.ttf";

std::string FindFontFile(const std::string& name, const std::string& packages) {
    for (const std::string& folder :
         {packages + "/@fontsource/fredoka/files/", packages + "/@fontsource/nunito/files/",
          std::string("/usr/share/fonts/opentype/noto/"), std::string("/usr/share/fonts/truetype/dejavu/")}) {
        if (std::filesystem::exists(folder + name)) return folder + name;
    }
    return {};
}

Error ReadFont(const std::string& path, engine::FontList& font) {
    std::string text;
    if (Error error = ReadFile(path, text)) return error;
    return engine::ReadJson(text, font);
}

}  // namespace

void AddFonts(Pack& pack, const std::string& folder, const std::string& packages) {
    std::set<std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        const std::string path = entry.path();
        engine::FontList font;
        if (const Error error = ReadFont(path, font)) pack.Refuse(path, error);
        if (packages.empty()) font.files = {{kDraftFile}};
        for (const engine::FontList::File& file : font.files) {
            if (FindFontFile(file.file, packages).empty()) pack.Refuse(path, {"no font file " + file.file});
            files.insert(file.file);
        }
        pack.AddText("fonts/" + entry.path().filename().string(), engine::WriteJson(font));
    }
    if (!pack.IsSound()) return;
    for (const std::string& file : files) pack.AddFile("fonts/" + file, FindFontFile(file, packages));
}

}  // namespace packer
