#pragma once

#include <string>
#include <string_view>

#include "game/tables/ItemTables.h"
#include "game/tables/StageTables.h"
#include "game/ui/framework/UIBaseDialogWindow.h"

// The ways from any window to the shops, and what is asked before something is spent or lost.

namespace game::UIUtils {

using DialogCallBack = engine::Function<void(DialogButtonClickType)>;

// --- Shops
void CreateShopUI();
void CreateShopHeartUI();
void MoveShop(GoodsType type);  // where one gets more of them

// Whether the player can pay. If not, he is asked whether he wants to go to the shop.
bool GoodsCheck(GoodsType type, int price);
std::string GetLackText(GoodsType type);

// --- Leaving a stage whose event progress would be lost: true when the player is being asked. Only then the
// callback is taken, and gets his answer.
bool BoosterCheck(StageModeType mode, int stageIndex, DialogCallBack&& callBack);
bool BooosterCheck(DialogCallBack&& callBack);
bool BombCheck(DialogCallBack&& callBack);
std::string_view GetBoosterSpriteName(int level);

}  // namespace game::UIUtils
