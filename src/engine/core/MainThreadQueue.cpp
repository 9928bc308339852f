#include "engine/core/MainThreadQueue.h"

namespace engine {

void MainThreadQueue::Post(Callback callback) {
    const std::lock_guard lock(mMutex);
    mPosted.push_back(std::move(callback));
}

bool MainThreadQueue::Run() {
    std::vector<Callback> posted;
    {
        const std::lock_guard lock(mMutex);
        posted.swap(mPosted);
    }
    for (const Callback& callback : posted) callback();
    return !posted.empty();
}

}  // namespace engine
