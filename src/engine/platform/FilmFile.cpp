#include "engine/platform/FilmFile.h"

#include <algorithm>
#include <cstring>
#include <limits>

namespace engine {
namespace {

constexpr std::size_t kCushion = std::size_t{256} << 10;  // comes on top of what is awaited
constexpr std::size_t kAll = std::numeric_limits<std::size_t>::max() / 2;

}  // namespace

void FilmFile::Add(std::string_view bytes, std::size_t total) {
    const std::lock_guard lock(mMutex);
    if (mBytes.empty()) mBytes.reserve(total);
    mTotal = total;
    mBytes.append(bytes);
    mChanged.notify_all();
}

void FilmFile::End() {
    const std::lock_guard lock(mMutex);
    mHasEnded = true;
    mTotal = mBytes.size();
    mChanged.notify_all();
}

bool FilmFile::IsShort() const {
    const std::lock_guard lock(mMutex);
    return !mHasEnded && mBytes.size() < mWanted;
}

void FilmFile::Wake() {
    const std::lock_guard lock(mMutex);
    mChanged.notify_all();
}

std::size_t FilmFile::Read(std::size_t position, std::span<std::uint8_t> target, const Stop& isStopped) {
    std::unique_lock lock(mMutex);
    Await(lock, position + target.size(), isStopped);
    if (isStopped || position >= mBytes.size()) return 0;
    const std::size_t count = std::min(target.size(), mBytes.size() - position);
    std::memcpy(target.data(), mBytes.data() + position, count);
    return count;
}

std::size_t FilmFile::Size(const Stop& isStopped) {
    std::unique_lock lock(mMutex);
    Await(lock, 1, isStopped);
    if (mTotal == 0) Await(lock, kAll, isStopped);
    return mTotal;
}

void FilmFile::Await(std::unique_lock<std::mutex>& lock, std::size_t size, const Stop& isStopped) {
    const auto hasCome = [&](std::size_t wanted) {
        const bool isWhole = mTotal > 0 && mBytes.size() >= mTotal;
        return isStopped || mHasEnded || isWhole || mBytes.size() >= wanted;
    };
    if (hasCome(size)) return;
    mWanted = size + kCushion;
    mChanged.wait(lock, [&] { return hasCome(mWanted); });
}

}  // namespace engine
