#include "engine/core/MainThreadQueue.h"

namespace engine {

void MainThreadQueue::Post(Callback callback) {
    const std::lock_guard lock(mMutex);
    mPosted.push_back(std::move(callback));
    mHasPosted = true;
}

bool MainThreadQueue::Run() {
    if (!mHasPosted) return false;
    std::vector<Callback> posted;
    {
        const std::lock_guard lock(mMutex);
        posted.swap(mPosted);
        mHasPosted = false;
    }
    for (const Callback& callback : posted) callback();
    return !posted.empty();
}

}  // namespace engine
