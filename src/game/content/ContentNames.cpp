#include "game/content/ContentNames.h"

#include "engine/assets/SpriteSheet.h"
#include "game/content/AssetBundleManager.h"
#include "game/content/ResourcesManager.h"

namespace game {

std::shared_ptr<void> ContentNames::FindAsset(std::string_view path, const engine::AssetKind& kind) {
    if (AssetBundleManager::IsInstance()) {
        if (auto asset = AssetBundleManager::Instance()->DataResourceLoad(path, kind)) return asset;
    }
    engine::Bundle* builtIn = ResourcesManager::Instance().BuiltInBundle();
    return builtIn ? builtIn->Load(std::string(engine::kAssetRoot).append(path), kind) : nullptr;
}

engine::SpriteRef ContentNames::FindSprite(std::string_view name) {
    if (mSheets.empty()) ReadSheets();
    const auto sheet = mSheets.find(name);
    if (sheet == mSheets.end()) return Find<engine::Sprite>(name);
    const auto loaded = Find<engine::SpriteSheet>(sheet->second);
    return loaded ? loaded->sprites.Get(name) : nullptr;
}

// Reads only the sheets' lists of pictures: a texture is loaded when one of its pictures is asked for.
void ContentNames::ReadSheets() {
    std::vector<std::string> paths;
    if (engine::Bundle* builtIn = ResourcesManager::Instance().BuiltInBundle()) paths = builtIn->AssetPaths();
    if (AssetBundleManager::IsInstance()) {
        for (const auto& [path, info] : AssetBundleManager::Instance()->Assets()) paths.push_back(path);
    }
    for (const std::string& path : paths) {
        if (!path.ends_with(".sheet")) continue;
        const std::string relative = path.substr(engine::kAssetRoot.size());
        const auto sheet = Find<engine::SheetFile>(relative);
        if (!sheet) continue;
        for (const engine::SheetFile::Picture& picture : sheet->sprites)
            mSheets.emplace(picture.name, relative);
    }
}

std::shared_ptr<const engine::AnimatorController> ContentNames::FindAnimator(std::string_view name) {
    return Find<engine::AnimatorController>("animators/" + std::string(name) + ".json");
}

}  // namespace game
