#pragma once

#include <optional>
#include <string>

namespace server {

std::optional<std::string> ReadFile(const std::string& path);  // nothing if it can't be read

}  // namespace server
