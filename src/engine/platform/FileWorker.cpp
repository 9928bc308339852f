#include "engine/platform/FileWorker.h"

#include <memory>
#include <utility>

namespace engine {

FileWorker& FileWorker::Get() {
    if (!Exists()) Runtime::Get().AddSystem(std::make_unique<FileWorker>(), {FrameStep::Platform});
    return Service::Get();
}

FileWorker::FileWorker() : mThread([this] { RunJobs(); }) {}

FileWorker::~FileWorker() {
    {
        const std::lock_guard lock(mMutex);
        mIsClosing = true;
    }
    mChanged.notify_all();
    mThread.join();
}

void FileWorker::Run(Function<FileStatus()> work, Function<void(const FileStatus&)> done) {
    {
        const std::lock_guard lock(mMutex);
        mJobs.push_back({std::move(work), std::move(done)});
    }
    mChanged.notify_all();
}

void FileWorker::Finish() {
    {
        std::unique_lock lock(mMutex);
        mChanged.wait(lock, [this] { return mJobs.empty(); });
    }
    HandOver();
}

void FileWorker::HandOver() {
    std::vector<Job> ended;
    {
        const std::lock_guard lock(mMutex);
        ended.swap(mEnded);
        mHasEnded = false;
    }
    for (const Job& job : ended) job.done(job.status);
}

void FileWorker::RunJobs() {
    std::unique_lock lock(mMutex);
    while (true) {
        mChanged.wait(lock, [this] { return mIsClosing || !mJobs.empty(); });
        if (mJobs.empty()) return;
        Job& job = mJobs.front();  // stays where it is while others are added behind it
        lock.unlock();
        job.status = job.work();
        lock.lock();
        mEnded.push_back(std::move(job));
        mJobs.pop_front();
        mHasEnded = true;
        mChanged.notify_all();
    }
}

}  // namespace engine
