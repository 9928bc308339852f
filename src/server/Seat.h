#pragma once

#include <string>

namespace server {

// The one place from which a database is served. A second server finds it taken, and hears who sits there.
class Seat {
  public:
    explicit Seat(std::string path);  // of a file beside the database
    ~Seat();
    Seat(const Seat&) = delete;
    Seat& operator=(const Seat&) = delete;

    // True: it is ours. Else `address` is that of the server that has it.
    bool Take(std::string& address);
    void Announce(const std::string& address);
    void Leave();  // from then on the next one waits for the seat

  private:
    const std::string mPath;
    int mFile = -1;
};

}  // namespace server
