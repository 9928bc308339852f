#include "packer/Manifest.h"

#include <array>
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

}  // namespace

Error MakeManifest(const std::string& folder, const std::vector<std::string>& bundles,
                   const std::string& path) {
    game::BundleManifest manifest{.mBundleVersion = NewVersion()};
    for (const std::string& name : bundles) {
        std::string bytes;
        if (Error error = ReadFile(folder + "/" + name, bytes)) return error;
        manifest.mBuildHash.push_back(
            {.name = name, .hashCode = engine::ToHex(engine::Md5(bytes)), .size = bytes.size()});
        manifest.mBundleVolume += bytes.size();
        ++manifest.mBundleCount;
    }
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
        if (!names.contains(file.path().filename())) fs::remove(file.path());
    }
    return {};
}

}  // namespace packer
