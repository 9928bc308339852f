#include "game/tables/TableFiles.h"

#include "engine/assets/TextAsset.h"
#include "engine/core/Text.h"
#include "game/content/ResourceUtils.h"
#include "game/content/ResourcesManager.h"
#include "game/foundation/Singleton.h"
#include "game/tables/LocailManager.h"

namespace game {
namespace {

std::vector<const TableFiles*>& Lists() {
    static std::vector<const TableFiles*> lists;
    return lists;
}

}  // namespace

bool TableFile::Load() const {
    std::string fileName(IsBuiltIn() ? name.substr(name.find('/') + 1) : name);
    if (fileName.ends_with("_en.csv")) {
        fileName.replace(fileName.size() - 6, 2, LocailManager::Instance().GetCountryCode());
    }
    return load(fileName);
}

TableFiles::TableFiles(std::initializer_list<TableFile> files) : mFiles(files) {
    Lists().push_back(this);
}

void TableFiles::Load() const {
    for (const TableFile& file : mFiles) file.Load();
}

std::vector<const TableFile*> TableFiles::All() {
    std::vector<const TableFile*> all;
    for (const TableFiles* list : Lists()) {
        for (const TableFile& file : list->mFiles) all.push_back(&file);
    }
    return all;
}

void TableFiles::Load(const engine::ClassInfo& record) {
    for (const TableFile* file : All()) {
        if (&file->record == &record) file->Load();
    }
}

namespace GameTableManager {
namespace {

struct Loaders : Singleton<Loaders> {
    TextLoader fromBundle, builtIn;
};

}  // namespace

void SetTextLoaders(TextLoader fromBundle, TextLoader builtIn) {
    Loaders::Instance().fromBundle = std::move(fromBundle);
    Loaders::Instance().builtIn = std::move(builtIn);
}

std::optional<std::string> LoadText(std::string_view fileName, bool isBuiltIn) {
    const std::string path = ResourceUtils::GetTableDataPath(fileName);
    const Loaders& loaders = Loaders::Instance();
    if (const TextLoader& load = isBuiltIn ? loaders.builtIn : loaders.fromBundle) return load(path);
    const auto text = ResourcesManager::Load<engine::TextAsset>(path, !isBuiltIn);
    return text ? std::optional(engine::DecodeText(text->bytes)) : std::nullopt;
}

std::string PathWithoutExtension(std::string_view fileName) {
    return ResourceUtils::GetTableDataPath(fileName.substr(0, fileName.rfind('.')));
}

}  // namespace GameTableManager
}  // namespace game
