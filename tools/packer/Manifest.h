#pragma once

#include <string>
#include <vector>

#include "engine/core/Error.h"

namespace packer {

// Lists the bundles of that folder, with their digests, as a version of the content that is newer than all
// before.
engine::Error MakeManifest(const std::string& folder, const std::vector<std::string>& bundles,
                           const std::string& path);

// Phones ask for the films of the version that came with their app.
constexpr const char* kFilmsVersion = "1.0.0";
// The same for films. Newer ones take the place of those that a phone has.
engine::Error MakeFilmManifest(const std::string& folder, const std::vector<std::string>& films,
                               const std::string& path);

// Lays what is on the list in `folder` beside `path`, for the game server to hand out, and then the list:
// what it names is there at any time.
engine::Error Publish(const std::string& folder, const std::string& path);

}  // namespace packer
