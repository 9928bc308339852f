#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/AssetKind.h"

namespace game {

// Loaded assets by exact kind and lower-case path.
class AssetCache {
  public:
    std::shared_ptr<void> Find(const engine::AssetKind& kind, const std::string& path) const {
        const auto assets = mAssets.find(&kind);
        if (assets == mAssets.end()) return nullptr;
        const auto asset = assets->second.find(path);
        return asset == assets->second.end() ? nullptr : asset->second;
    }
    void Add(const engine::AssetKind& kind, std::string path, std::shared_ptr<void> asset) {
        mAssets[&kind].insert_or_assign(std::move(path), std::move(asset));
    }
    void Remove(const std::string& path) {
        for (auto& [kind, assets] : mAssets) assets.erase(path);
    }
    void Clear() { mAssets.clear(); }

  private:
    std::map<const engine::AssetKind*, std::map<std::string, std::shared_ptr<void>>> mAssets;
};

}  // namespace game
