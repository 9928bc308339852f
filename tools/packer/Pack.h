#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Error.h"
#include "packer/Cache.h"

namespace packer {

// What is to be packed: files and their places in the game. The first folder of a place is the name of its
// bundle; what lies in "builtin" hasn't that folder in its path.
//
//     "tiles/prefabs/red.prefab"         bundle "tiles",   "assets/datas/tiles/prefabs/red.prefab"
//     "builtin/ui/prefabs/toast.prefab"  bundle "builtin", "assets/datas/ui/prefabs/toast.prefab"
class Pack {
  public:
    explicit Pack(std::string cacheFolder) : mCache(std::move(cacheFolder)) {}

    // Makes files in the cache, as far as they are missing or out of date.
    void Make(const std::vector<Recipe>& recipes);
    const Cache& GetCache() const { return mCache; }

    void AddFile(std::string_view place, const std::string& path);  // as it lies on the disk
    // As it was made in the cache; `product` is the name of the recipe if that made several files.
    void AddMade(std::string_view place, const std::string& name, const std::string& product = {});

    void AddText(std::string_view place, const std::string& text);

    // What the data may refer to: the places of all that was added, and names of things inside, e.g.
    // "sprites/icon-gold".
    void AddName(std::string_view name);
    bool Has(std::string_view name) const;

    // Something in the data is wrong: nothing is packed then, but the search for faults goes on.
    void Refuse(std::string_view source, const engine::Error& error);
    bool IsSound() const { return mIsSound; }

    // Makes the bundles in a folder of the cache. What no longer belongs there goes.
    void MakeBundles(const std::string& folder);
    // Lists them for the game, and lays what phones may fetch into a second folder.
    void MakeManifests(const std::string& folder, const std::string& published);

  private:
    struct Entry {
        std::string source;
        std::string digest;                 // of the content, or of all it's made of
        std::optional<std::string> text{};  // what was never in a file
    };

    void Add(std::string_view place, Entry entry);
    static engine::Error MakeBundleFile(const std::string& name, const std::map<std::string, Entry>& entries,
                                        const std::string& path);

    Cache mCache;
    std::map<std::string, std::map<std::string, Entry>> mBundles;  // by name, then by path in the game
    std::set<std::string> mNames;                                  // in lower case
    bool mIsSound = true;
};

// Differs whenever this program does: an ingredient of what it makes itself.
std::string ProgramStamp();

}  // namespace packer
