#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/assets/AssetSource.h"
#include "engine/assets/TextAsset.h"

namespace game {

// The game's own content, in which every level is this text.
class OneLevel final : public engine::AssetSource {
  public:
    OneLevel(engine::AssetSource& game, std::string text)
        : mGame(game), mLevel(std::make_shared<engine::TextAsset>(std::move(text))) {}

    std::shared_ptr<void> FindAsset(std::string_view path, const engine::AssetKind& kind) override {
        if (path.starts_with("levels/")) return path.ends_with(".txt") ? mLevel : nullptr;
        return mGame.FindAsset(path, kind);
    }

  private:
    engine::AssetSource& mGame;
    std::shared_ptr<void> mLevel;
};

}  // namespace game
