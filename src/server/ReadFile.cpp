#include "server/ReadFile.h"

#include <filesystem>
#include <fstream>
#include <iterator>

namespace server {

std::optional<std::string> ReadFile(const std::string& path) {
    std::error_code missing;
    if (!std::filesystem::is_regular_file(path, missing)) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    std::string content(std::istreambuf_iterator<char>(file), {});
    return file.bad() || !file.is_open() ? std::nullopt : std::optional(std::move(content));
}

}  // namespace server
