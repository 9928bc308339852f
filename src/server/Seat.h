#pragma once

#include <chrono>
#include <string>

namespace server {

// The one place from which a database is served. A second server finds it taken, and hears who sits there.
class Seat {
  public:
    explicit Seat(std::string path);  // of a file beside the database
    ~Seat();
    Seat(const Seat&) = delete;
    Seat& operator=(const Seat&) = delete;

    // True: it is ours. Else `address` is that of the server that has it, or empty if none can be had: on a
    // full disk nobody can write where he sits, and whoever waited for it would keep the game from starting.
    bool Take(std::string& address, std::chrono::milliseconds patience = std::chrono::seconds(10));
    void Announce(const std::string& address);
    void Leave();  // from then on the next one waits for the seat

  private:
    const std::string mPath;
    int mFile = -1;
};

}  // namespace server
