#pragma once

#include <atomic>
#include <mutex>
#include <vector>

#include "engine/core/Function.h"

namespace engine {

// How answers reach the game: worker threads and outside services post here, and the next frame runs what
// was posted, in order of arrival.
class MainThreadQueue {
  public:
    void Post(Callback callback);  // from any thread
    bool Run();                    // main thread; true when there was something

  private:
    std::mutex mMutex;
    std::vector<Callback> mPosted;
    std::atomic<bool> mHasPosted = false;  // most frames find nothing and need no lock
};

}  // namespace engine
