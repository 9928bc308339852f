#include "engine/platform/Files.h"

#include "engine/core/Log.h"

namespace engine {

void Files::SetAside(std::string_view path) {
    const std::string name(path.substr(path.rfind('/') + 1));
    if (Rename(path, std::string(path) + ".unreadable")) {
        LogError(name + " can't be read; kept as " + name + ".unreadable");
    } else {
        LogError(name + " can't be read");
    }
}

}  // namespace engine
