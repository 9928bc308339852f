#include "engine/platform/ProtectedStore.h"

#include "engine/core/Digest.h"
#include "engine/core/Log.h"

namespace engine {

bool FileProtectedStore::Save(std::string_view key, std::string_view secret) {
    const FileStatus status = mFiles.Replace(PathOf(key), secret);
    if (!status) LogError("A protected setting was not saved: " + status.message);
    return static_cast<bool>(status);
}

std::string FileProtectedStore::Load(std::string_view key) const {
    return mFiles.Load(PathOf(key)).value_or("");
}

void FileProtectedStore::Delete(std::string_view key) {
    mFiles.Delete(PathOf(key));
}

// Any text is a key, but not any text is a file name.
std::string FileProtectedStore::PathOf(std::string_view key) const {
    return mFiles.GetFolders().application + "/protected/" + ToHex(Md5(key));
}

}  // namespace engine
