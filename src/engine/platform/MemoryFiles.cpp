#include "engine/platform/MemoryFiles.h"

namespace engine {
namespace {

bool IsBelow(std::string_view path, std::string_view folder) {
    return path.size() > folder.size() && path.starts_with(folder) && path[folder.size()] == '/';
}

}  // namespace

bool MemoryFiles::Exists(std::string_view path) const {
    const std::lock_guard lock(mMutex);
    return mFiles.contains(path);
}

std::optional<std::int64_t> MemoryFiles::Size(std::string_view path) const {
    const std::lock_guard lock(mMutex);
    const auto file = mFiles.find(path);
    if (file == mFiles.end()) return {};
    return static_cast<std::int64_t>(file->second.size());
}

std::vector<std::string> MemoryFiles::List(std::string_view folder) const {
    const std::lock_guard lock(mMutex);
    std::vector<std::string> names;
    for (const auto& [path, content] : mFiles) {
        if (path.rfind('/') == folder.size() && IsBelow(path, folder))
            names.push_back(path.substr(folder.size() + 1));
    }
    return names;
}

std::optional<std::string> MemoryFiles::Load(std::string_view path) const {
    const std::lock_guard lock(mMutex);
    const auto file = mFiles.find(path);
    if (file == mFiles.end()) return {};
    return file->second;
}

std::unique_ptr<FileReader> MemoryFiles::Open(std::string_view path) const {
    std::optional<std::string> content = Load(path);
    return content ? std::make_unique<TextReader>(*std::move(content)) : nullptr;
}

FileStatus MemoryFiles::Write(std::string_view path, std::string_view content) {
    const std::lock_guard lock(mMutex);
    if (FileStatus status = Change(); !status) return status;
    mFiles[std::string(path)] = content;
    return {};
}

FileStatus MemoryFiles::Rename(std::string_view path, std::string_view newPath) {
    const std::lock_guard lock(mMutex);
    if (FileStatus status = Change(); !status) return status;
    const auto file = mFiles.find(path);
    if (file == mFiles.end()) return {FileStatus::kNotFound, "No such file"};
    std::string content = std::move(file->second);
    mFiles.erase(file);
    mFiles[std::string(newPath)] = std::move(content);
    return {};
}

FileStatus MemoryFiles::Delete(std::string_view path) {
    const std::lock_guard lock(mMutex);
    if (FileStatus status = Change(); !status) return status;
    if (const auto file = mFiles.find(path); file != mFiles.end()) mFiles.erase(file);
    return {};
}

bool MemoryFiles::FolderExists(std::string_view path) const {
    const std::lock_guard lock(mMutex);
    const auto first = mFiles.lower_bound(std::string(path) + "/");
    return mFolders.contains(path) || (first != mFiles.end() && IsBelow(first->first, path));
}

FileStatus MemoryFiles::MakeFolder(std::string_view path) {
    const std::lock_guard lock(mMutex);
    if (FileStatus status = Change(); !status) return status;
    mFolders.emplace(path);
    return {};
}

FileStatus MemoryFiles::DeleteFolder(std::string_view path) {
    const std::lock_guard lock(mMutex);
    if (FileStatus status = Change(); !status) return status;
    std::erase_if(mFiles, [path](const auto& file) { return IsBelow(file.first, path); });
    std::erase_if(mFolders, [path](const auto& folder) { return folder == path || IsBelow(folder, path); });
    return {};
}

}  // namespace engine
