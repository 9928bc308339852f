#include "game/content/ResourceUtils.h"

#include "engine/platform/Files.h"

namespace game {
namespace {

std::string Join(std::string_view folder, std::string_view path) {
    std::string joined(folder);
    if (!path.empty()) joined.append("/").append(path);
    return joined;
}

}  // namespace

std::string ResourceUtils::ToRootPath(std::string_view path) {
    return Join(engine::Files::Get().GetFolders().application, path);
}
std::string ResourceUtils::ToStreamingAssetsPath(std::string_view path) {
    return Join(engine::Files::Get().GetFolders().builtIn, path);
}
std::string ResourceUtils::ToCacheAssetsPath(std::string_view path) {
    return Join(engine::Files::Get().GetFolders().persistent, path);
}

std::string ResourceUtils::GetTableDataPath(std::string_view fileName) {
    return Join(TABLE_DIR, fileName);
}
std::string ResourceUtils::GetSubtitlesDataPath(std::string_view fileName) {
    return Join(SUBTITLE_DIR, fileName);
}
std::string ResourceUtils::GetLevelDataPath(std::string_view fileName) {
    return Join(LEVEL_DIR, fileName);
}

}  // namespace game
