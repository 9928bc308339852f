#include "engine/platform/Http.h"

#include <algorithm>
#include <array>

namespace engine {

bool Http::IsLoopback(std::string_view url) {
    return std::ranges::any_of(
        std::to_array<std::string_view>({"http://localhost", "http://127.0.0.1"}),
        [url](std::string_view host) {
            return url.starts_with(host) &&
                   (url.size() == host.size() || url[host.size()] == ':' || url[host.size()] == '/') &&
                   url.find('@') == url.npos;
        });
}

}  // namespace engine
