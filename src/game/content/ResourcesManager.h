#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/AssetKind.h"
#include "engine/assets/Bundle.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Routine.h"
#include "engine/render/Sprite.h"
#include "game/content/AssetCache.h"
#include "game/content/ContentNames.h"
#include "game/foundation/Singleton.h"

namespace game {

// Loads assets by their paths: out of the registered bundles ("tiles/prefabs/red.prefab"), or out of the
// resources built into the app, whose extension doesn't matter ("images/logo").
class ResourcesManager final : public Singleton<ResourcesManager> {
  public:
    // Opens the built-in resources.
    void Initialize();

    // Nothing if there is no such asset of that exact kind.
    template <class T>
    static std::shared_ptr<T> Load(std::string_view filePath, bool bundle) {
        return bundle ? LoadBundle<T>(filePath, false) : LoadResource<T>(filePath, false);
    }
    template <class T>
    static std::shared_ptr<T> LoadCache(std::string_view filePath, bool bundle) {
        return bundle ? LoadBundle<T>(filePath, true) : LoadResource<T>(filePath, true);
    }
    // Bundles have their own rules for what is cached.
    template <class T>
    static std::shared_ptr<T> LoadBundle(std::string_view filePath, bool /*cache*/) {
        return std::static_pointer_cast<T>(LoadFromBundle(filePath, engine::KindOf<T>()));
    }
    template <class T>
    static std::shared_ptr<T> LoadResource(std::string_view filePath, bool cache) {
        return std::static_pointer_cast<T>(Instance().LoadBuiltIn(filePath, engine::KindOf<T>(), cache));
    }
    template <class T>
    std::shared_ptr<T> GetCache(std::string_view filePath) {
        return std::static_pointer_cast<T>(GetCached(filePath, engine::KindOf<T>()));
    }

    void ClearAssetCache() { mAssetCaches.Clear(); }

    // Frees assets that nobody uses; they can be loaded again. `GCCollect` also returns memory to the system.
    static engine::Routine UnloadUnusedAssets(bool GCCollect);
    static engine::Routine UnloadUnusedSceneAssets();  // frees the block sprites, too, when a scene is left

    // The sprites of blocks, out of one built-in sheet. False if there are none.
    bool LoadBlockSpriteAtlas();
    engine::SpriteRef GetBlockSprite(std::string_view sprName);
    void ClearBlockSpriteAtlas() { mBlockSpriteAtlas.Clear(); }

    engine::Bundle* BuiltInBundle() { return mBuiltIn.get(); }
    void NoteBundlesChanged() { mNames.NoteBundlesChanged(); }

  private:
    static std::shared_ptr<void> LoadFromBundle(std::string_view filePath, const engine::AssetKind& kind);
    std::shared_ptr<void> LoadBuiltIn(std::string_view filePath, const engine::AssetKind& kind, bool cache);
    std::shared_ptr<void> GetCached(std::string_view filePath, const engine::AssetKind& kind);
    std::shared_ptr<void> LoadUncached(std::string_view filePath, const engine::AssetKind& kind) const;

    std::unique_ptr<engine::Bundle> mBuiltIn;
    AssetCache mAssetCaches;
    engine::OrderedMap<std::string, engine::SpriteRef> mBlockSpriteAtlas;
    ContentNames mNames;
};

}  // namespace game
