#pragma once

#include <chrono>
#include <string>

namespace server {

// Lets only one server use a database. A second one finds the lock taken, and learns the address of the
// first.
class InstanceLock {
  public:
    explicit InstanceLock(std::string path);  // of a file beside the database
    ~InstanceLock();
    InstanceLock(const InstanceLock&) = delete;
    InstanceLock& operator=(const InstanceLock&) = delete;

    // True: the lock is ours. Else `address` is that of the server that has it, or empty if that one hasn't
    // written it in time: on a full disk it never can, and more patience would keep the game from starting.
    bool Take(std::string& address, std::chrono::milliseconds patience = std::chrono::seconds(10));
    void Announce(const std::string& address);
    void Leave();  // from then on the next server waits for the lock

  private:
    const std::string mPath;
    int mFile = -1;
};

}  // namespace server
