#include "packer/Manifest.h"

#include <array>
#include <chrono>
#include <cstdint>
#include <ctime>
#include <filesystem>
#include <set>

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "game/content/BundleManifest.h"
#include "packer/Work.h"

using engine::Error;
namespace fs = std::filesystem;

namespace packer {
namespace {

std::string NewVersion() {
    const std::time_t now = std::time(nullptr);
    std::array<char, 32> version{};
    std::strftime(version.data(), version.size(), "%y.%j.%H.%M", std::gmtime(&now));
    return version.data();
}

std::uint32_t ChangeTime(const std::string& path) {
    const auto since1970 = std::chrono::file_clock::to_sys(fs::last_write_time(path)).time_since_epoch();
    return static_cast<std::uint32_t>(std::chrono::duration_cast<std::chrono::seconds>(since1970).count());
}

Error AddFiles(const std::string& folder, const std::vector<std::string>& names,
               game::BundleManifest& manifest) {
    for (const std::string& name : names) {
        std::string bytes;
        if (Error error = ReadFile(folder + "/" + name, bytes)) return error;
        manifest.mBuildHash.push_back(
            {.name = name, .hashCode = engine::ToHex(engine::Md5(bytes)), .size = bytes.size()});
        manifest.mBundleVolume += bytes.size();
        ++manifest.mBundleCount;
    }
    return {};
}

}  // namespace

Error MakeManifest(const std::string& folder, const std::vector<std::string>& bundles,
                   const std::string& path) {
    game::BundleManifest manifest{.mBundleVersion = NewVersion()};
    if (Error error = AddFiles(folder, bundles, manifest)) return error;
    return WriteFile(path, engine::WriteJson(manifest, {.isIndented = true}));
}

Error MakeFilmManifest(const std::string& folder, const std::vector<std::string>& films,
                       const std::string& path) {
    game::BundleManifest manifest{.mBundleVersion = kFilmsVersion};
    if (Error error = AddFiles(folder, films, manifest)) return error;
    for (game::BundleHash& film : manifest.mBuildHash) film.version = ChangeTime(folder + "/" + film.name);
    return WriteFile(path, engine::WriteJson(manifest, {.isIndented = true}));
}

Error Publish(const std::string& folder, const std::string& path) {
    std::string text;
    if (Error error = ReadFile(folder + "/version.txt", text)) return error;
    game::BundleManifest manifest;
    if (Error error = engine::ReadJson(text, manifest)) return error;

    const fs::path target = fs::path(path).parent_path();
    std::set<std::string> names{"version.txt"};
    for (const game::BundleHash& bundle : manifest.mBuildHash) {
        names.insert(bundle.name);
        std::string bytes;
        if (Error error = ReadFile(folder + "/" + bundle.name, bytes)) return error;
        if (Error error = WriteFile(target / bundle.name, bytes)) return error;
    }
    if (Error error = WriteFile(path, text)) return error;
    for (const auto& file : fs::directory_iterator(target)) {
        if (!names.contains(file.path().filename())) fs::remove_all(file.path());
    }
    return {};
}

}  // namespace packer
