#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// The files of a zip, in order.
using ZipFiles = std::vector<std::pair<std::string, std::string>>;
std::string MakeZip(const ZipFiles& files);

// The bytes of a bundle with these assets; paths are relative to "assets/datas/".
std::string MakeBundle(std::string_view name, const ZipFiles& assets);

}  // namespace engine
