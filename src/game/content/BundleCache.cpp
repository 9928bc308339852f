#include "game/content/BundleCache.h"

#include <algorithm>

#include "game/content/ResourceUtils.h"

namespace game {
namespace {

bool IsFile(const BundleHash& file, std::string_view bytes) {
    return !file.hashCode.empty() && file.Fits(bytes);
}

}  // namespace

using engine::Files;

std::string BundleCache::PathOf(std::string_view version, std::string_view name) {
    std::string path = ResourceUtils::ToCacheAssetsPath(CACHE_FOLDER);
    path.append("/").append(version);
    return name.empty() ? path : path.append("/").append(name);
}

bool BundleCache::Holds(std::string_view version, const BundleHash& file) {
    const std::string path = PathOf(version, file.name);
    if (!Files::Get().Exists(path)) return false;
    const std::optional<std::string> bytes = Files::Get().Load(path);
    return bytes && IsFile(file, *bytes);
}

engine::FileStatus BundleCache::Store(std::string_view version, const BundleHash& file,
                                      std::string_view bytes) {
    if (!IsFile(file, bytes)) return {engine::FileStatus::kFailed, "it isn't the file that was asked for"};
    return Files::Get().Write(PathOf(version, file.name), bytes);
}

void BundleCache::TakeOver(const BundleManifest& earlier, const BundleManifest& next) {
    (void)Files::Get().MakeFolder(PathOf(next.mBundleVersion));  // if it fails, the files are fetched again
    for (const BundleHash& file : next.mBuildHash) {
        const bool isThere = std::ranges::any_of(earlier.mBuildHash, [&file](const BundleHash& its) {
            return its.loaded && its.name == file.name && its.hashCode == file.hashCode;
        });
        if (!isThere) continue;
        (void)Files::Get().Rename(PathOf(earlier.mBundleVersion, file.name),
                                  PathOf(next.mBundleVersion, file.name));
    }
    ClearAssetCache(earlier.mBundleVersion);
}

std::unique_ptr<engine::Bundle> BundleCache::Open(std::string_view version, std::string_view name) {
    return engine::Bundle::Open(PathOf(version, name));
}

bool BundleCache::ClearAssetCache(std::string_view version) {
    const std::string folder = PathOf(version);
    return Files::Get().FolderExists(folder) && Files::Get().DeleteFolder(folder);
}

}  // namespace game
