#include "game/player/CacheFiles.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "game/content/ResourceUtils.h"
#include "game/services/SystemManager.h"

namespace game {

void GameCacheFile::Write() {
    CacheFiles::Get().Write(*this);
}

void GameCacheFile::Delete() {
    Reset();
    CacheFiles::Get().Delete(*this);
}

CacheFiles& CacheFiles::Get() {
    if (!Exists()) {
        engine::Runtime::Get().AddSystem(std::make_unique<CacheFiles>(), {engine::FrameStep::Drawing});
    }
    return Service::Get();
}

CacheFiles::CacheFiles()
    : mWorker(engine::FileWorker::Get()), mFolder(engine::Files::Get(), GetCachingPath({})) {}

std::string CacheFiles::GetCachingPath(std::string_view fileName) {
    std::string path = "local/" + SystemManager::DeviceID;
    if (!fileName.empty()) path.append("/").append(fileName);
    return ResourceUtils::ToCacheAssetsPath(path);
}

bool CacheFiles::IsExistCache(std::string_view fileName) {
    return engine::Files::Get().Exists(GetCachingPath(fileName));
}

void CacheFiles::Ask(GameCacheFile& file, bool isGone) {
    mHasFailed = false;
    const auto asked = std::find_if(mChanges.begin(), mChanges.end(),
                                    [&file](const Change& change) { return change.file == &file; });
    if (asked == mChanges.end()) {
        mChanges.push_back({&file, isGone});
    } else {
        asked->isGone = isGone;
    }
}

void CacheFiles::WriteChanges() {
    if (mChanges.empty() || mIsWriting || mHasFailed) return;
    std::vector<engine::SaveFolder::File> files;
    for (const auto& [file, isGone] : mChanges) {
        engine::SaveFolder::File& written = files.emplace_back();
        written.name = file->GetFileName();
        if (isGone) continue;
        file->OnWrite();
        written.content = engine::WriteMessagePack(*file, engine::MessagePackForm::File);
    }
    mIsWriting = true;
    mWorker.Run([this, files = std::move(files)] { return mFolder.Write(files); },
                [this, changes = std::exchange(mChanges, {})](const engine::FileStatus& status) {
                    OnWritten(changes, status);
                });
}

void CacheFiles::OnWritten(const std::vector<Change>& changes, const engine::FileStatus& status) {
    mIsWriting = false;
    if (status) return;
    for (const Change& change : changes) {
        const bool hasChangedAgain = std::any_of(
            mChanges.begin(), mChanges.end(), [&](const Change& later) { return later.file == change.file; });
        if (!hasChangedAgain) mChanges.push_back(change);
    }
    if (onFailure) onFailure(status);
    mHasFailed = true;  // not at once again, whatever that has changed
}

void CacheFiles::Finish() {
    mWorker.Finish();
    mHasFailed = false;
    WriteChanges();
    mWorker.Finish();
}

void CacheFiles::Close() {
    onFailure = nullptr;
    Finish();
    mChanges.clear();
}

}  // namespace game
