#pragma once

#include <string>

namespace packer {

// Turns the folder `data` into the game's bundles, in `build`/data/assetbundles. `packages` holds the
// pictures and fonts that others made; without it, drafts stand in for pictures, sounds and fonts: plain, and
// made in no time. False, and one log line for each fault, if something in the data is wrong.
bool PackData(const std::string& data, const std::string& build, const std::string& packages);

}  // namespace packer
