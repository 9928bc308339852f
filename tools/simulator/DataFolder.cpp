#include "simulator/DataFolder.h"

#include <fstream>
#include <sstream>

#include "engine/assets/TextAsset.h"
#include "engine/core/Text.h"
#include "engine/render/Font.h"

namespace game {
namespace {

const engine::Image kBlank = engine::Image::Filled(100, 100, 0);

}  // namespace

std::optional<std::string> DataFolder::Read(std::string_view path) const {
    if (const auto own = texts.find(path); own != texts.end()) return own->second;
    std::ifstream file("data/" + std::string(path), std::ios::binary);
    if (!file) return std::nullopt;
    std::ostringstream text;
    text << file.rdbuf();
    return engine::DecodeText(text.str());
}

std::shared_ptr<void> DataFolder::FindAsset(std::string_view path, const engine::AssetKind& kind) {
    if (&kind == &engine::KindOf<engine::Texture>()) return std::make_shared<engine::Texture>(kBlank);
    if (&kind == &engine::KindOf<engine::Font>()) {
        return std::const_pointer_cast<engine::Font>(engine::Font::Usual());
    }
    const bool isTemplate = &kind == &engine::KindOf<engine::Template>();
    if (isTemplate) {
        const auto known = mTemplates.find(path);
        if (known != mTemplates.end()) return std::const_pointer_cast<engine::Template>(known->second);
    }
    const std::optional<std::string> text = Read(path);
    if (!text) return nullptr;
    if (&kind == &engine::KindOf<engine::TextAsset>()) {
        return std::make_shared<engine::TextAsset>(engine::TextAsset{*text});
    }
    if (!isTemplate) return nullptr;
    const auto& compiled = mTemplates[std::string(path)] = engine::Template::Compile(*text, path);
    return std::const_pointer_cast<engine::Template>(compiled);
}

engine::SpriteRef BlankSprites::FindSprite(std::string_view name) {
    const auto known = mSprites.find(name);
    if (known != mSprites.end()) return known->second;
    const engine::Sprite blank{.name = std::string(name), .size = {110.5f, 110.5f}};
    return mSprites[std::string(name)] = std::make_shared<engine::Sprite>(blank);
}

}  // namespace game
