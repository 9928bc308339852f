#pragma once

#include <fstream>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/Error.h"

namespace packer {

// A file that can be made, and from what.
struct Recipe {
    std::string name;         // below the cache's folder
    std::string source;       // what is at fault if it can't be made
    std::string ingredients;  // all that the result depends on, or digests of it
    std::function<engine::Error(const std::string& path)> make;
};

// The files that packing makes on its way. Each is made again only when its ingredients change, so that
// packing without a change takes no time. Packing that is broken off goes on where it stopped.
class Cache {
  public:
    explicit Cache(std::string folder);
    ~Cache();
    Cache(const Cache&) = delete;
    Cache& operator=(const Cache&) = delete;

    // Makes what is missing or out of date, several at once. One error for each recipe.
    std::vector<engine::Error> Make(const std::vector<Recipe>& recipes);

    std::string PathOf(const std::string& name) const { return mFolder + "/" + name; }
    // Changes with the content of a file that was made.
    const std::string& DigestOf(const std::string& name) const { return mDigests.at(name); }

  private:
    void Remember(const std::string& name, const std::string& digest);

    std::string mFolder;
    std::map<std::string, std::string> mDigests;  // of the ingredients, by name
    std::ofstream mLog;                           // of the digests as they change: the last line counts
    std::mutex mMutex;
};

}  // namespace packer
