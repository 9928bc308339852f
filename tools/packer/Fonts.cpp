#include "packer/Fonts.h"

#include <filesystem>
#include <set>
#include <vector>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Json.h"
#include "packer/Work.h"

using engine::Error;

namespace packer {
namespace {

// The first file that has a character draws it.
struct FontFile {
    std::string file;
    int face = 0;  // in a file that holds several
    DESCRIBE(FontFile, engine::NoBase, file, face)
};

struct FontList {
    std::vector<FontFile> files;
    DESCRIBE(FontList, engine::NoBase, files)
};

const engine::DescribedClasses<FontFile, FontList> kClasses;

constexpr const char* kDraftFont = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";

std::string FindFontFile(const std::string& name, const std::string& packages) {
    if (packages.empty()) return kDraftFont;
    for (const std::string& folder :
         {packages + "/@fontsource/fredoka/files/", packages + "/@fontsource/nunito/files/",
          std::string("/usr/share/fonts/opentype/noto/")}) {
        if (std::filesystem::exists(folder + name)) return folder + name;
    }
    return {};
}

}  // namespace

void AddFonts(Pack& pack, const std::string& folder, const std::string& packages) {
    std::set<std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        const std::string path = entry.path();
        std::string text;
        FontList font;
        Error error = ReadFile(path, text);
        if (!error) error = engine::ReadJson(text, font);
        if (error) pack.Refuse(path, error);
        for (const FontFile& file : font.files) {
            if (FindFontFile(file.file, packages).empty()) pack.Refuse(path, {"no font file " + file.file});
            files.insert(file.file);
        }
        pack.AddFile("fonts/" + entry.path().filename().string(), path);
    }
    for (const std::string& file : files) pack.AddFile("fonts/" + file, FindFontFile(file, packages));
}

}  // namespace packer
