#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/foundation/Host.h"

namespace game {

// What the tables ask of the rooms above them, or tell them: the player's state, the device's language,
// badges. Without those rooms it answers for a new player on an English device.
class TableHost : public Host<TableHost> {
  public:
    virtual ~TableHost() = default;

    // --- The player
    virtual int GetStartStageIndex() { return 10001; }  // the first normal stage
    virtual int GetBestStageNormal() { return 10001; }  // the highest one that may be played
    virtual int ConvertStageNum(int stageIndex) { return stageIndex % 10000; }
    virtual int GetClearGachaStage() { return 0; }  // the last one whose reward was taken
    // How often a product was bought; nothing if there is no record of it.
    virtual std::optional<int> GetPurchaseCount(int /*productId*/) { return std::nullopt; }
    virtual int GetGoodsIndex(int /*collectGroup*/) { return 0; }
    virtual bool IsGoodsGroupBegun(int /*collectGroup*/) { return false; }
    virtual bool IsGoodsGroupComplete(int /*collectGroup*/) { return false; }

    // --- The device
    virtual std::string GetNativeLanaguage() { return "en"; }  // a tag such as "pt-BR"
    virtual void SetApplicationLanguage(std::string_view /*code*/) {}

    // --- What changed
    virtual void OnLanguageChanged() {}  // texts and fonts of the new language are there
    virtual void RefreshFreeHeartBadge() {}
    virtual void RefreshFreeGoldBadge() {}
};

}  // namespace game
