#pragma once

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <span>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

// The bytes of a film. They may still be on their way: who reads further waits for them. Any thread may call
// it.
class FilmFile {
  public:
    FilmFile() = default;
    explicit FilmFile(std::string whole) : mBytes(std::move(whole)), mTotal(mBytes.size()), mHasEnded(true) {}

    void Add(std::string_view bytes, std::size_t total);  // `total`: of the film; 0 if it isn't told
    void End();                                           // nothing more will come

    // Somebody waits for more, or has just begun to: whoever plays it now would soon stand still again.
    bool IsShort() const;

    // Set by whoever wants a reader to wait no longer; `Wake` tells it.
    using Stop = std::atomic<bool>;
    void Wake();
    // 0: the end.
    std::size_t Read(std::size_t position, std::span<std::uint8_t> target, const Stop& isStopped);
    std::size_t Size(const Stop& isStopped);

  private:
    void Await(std::unique_lock<std::mutex>& lock, std::size_t size, const Stop& isStopped);

    mutable std::mutex mMutex;
    std::condition_variable mChanged;
    std::string mBytes;
    std::size_t mTotal = 0;
    std::size_t mWanted = 0;  // so much is awaited
    bool mHasEnded = false;
};

}  // namespace engine
