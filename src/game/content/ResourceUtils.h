#pragma once

#include <string>
#include <string_view>

namespace game {

// Where content lies: folders in the bundles, in what came with the app, and in what the app keeps.
class ResourceUtils {
  public:
    static constexpr std::string_view LEVEL_DIR = "levels";
    static constexpr std::string_view TABLE_DIR = "tables";  // also the name of the bundle
    static constexpr std::string_view FONT_DIR = "fonts";    // also the name of the bundle
    static constexpr std::string_view SUBTITLE_DIR = "subtitles";
    static constexpr std::string_view UI_PREFABS_DIR = "ui/prefabs";
    static constexpr std::string_view UI_COLLECT_DIR = "ui/prefabs/storage";
    static constexpr std::string_view ALRAM_BOSS_DIR = "ui/prefabs/characters/boss_warning";
    static constexpr std::string_view EFFECT_PREFABS_DIR = "effects/prefabs";
    static constexpr std::string_view TILE_PREFABS = "tiles/prefabs";
    static constexpr std::string_view BUILT_ASSETS_DIR = "assetbundles";  // built in
    static constexpr std::string_view BUILT_VIDEO_DIR = "videoclips";     // built in
    static constexpr std::string_view VIDEO_DIR = "video";                // downloaded

    // On disk; an empty path gives the bare folder.
    static std::string ToRootPath(std::string_view path);             // settings and the like
    static std::string ToStreamingAssetsPath(std::string_view path);  // came with the app
    static std::string ToCacheAssetsPath(std::string_view path);      // downloads and caches

    // In the bundles.
    static std::string GetTableDataPath(std::string_view fileName);
    static std::string GetSubtitlesDataPath(std::string_view fileName);
    static std::string GetLevelDataPath(std::string_view fileName);
};

}  // namespace game
