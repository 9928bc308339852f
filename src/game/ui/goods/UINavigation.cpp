#include "game/ui/goods/UINavigation.h"

#include <utility>

#include "engine/core/Format.h"
#include "game/player/Events.h"
#include "game/player/Goods.h"
#include "game/player/QuestManager.h"
#include "game/player/Stages.h"
#include "game/tables/TextTables.h"
#include "game/ui/framework/UIUtils.h"
#include "game/ui/framework/UIWindowDialogCommon.h"
#include "game/ui/framework/UIWindowDialogStageEventCacel.h"

namespace game::UIUtils {
namespace {

constexpr int kBombBlock = 5140;

}  // namespace

// --- Shops

void CreateShopUI() {
    WindowHost::Get().OpenModalWindow("UIWindowShop");
}

// Until there is a shop for hearts, the player is told when the next one comes.
void CreateShopHeartUI() {
    if (WindowHost::Get().OpenModalWindow("UIWindowShopHeart")) return;
    CachingManager::UpdateHeartTime();
    UIWindowDialogCommon::Open(DialogButtonOptionType::EdgeAndButtonOne, GameTableManager::GetText(1004013),
                               engine::Format("{0} {1}", GameTableManager::GetText(1004012),
                                              GetTimeStringAuto(CachingManager::GetHeartUpdateRemainTime())),
                               {});
}

void MoveShop(GoodsType type) {
    if (type == GoodsType::Heart) CreateShopHeartUI();
    if (type == GoodsType::Gold) CreateShopUI();
}

bool GoodsCheck(GoodsType type, int price) {
    if (type == GoodsType::Advertisement || type == GoodsType::Cash) return true;
    if (CachingManager::IsUseItem(static_cast<int>(type), price)) return true;
    UIWindowDialogCommon::Open(DialogButtonOptionType::EdgeAndButtonOne, GetLackText(type),
                               [type](DialogButtonClickType clicked) {
                                   if (clicked == DialogButtonClickType::Confirm) MoveShop(type);
                               });
    return false;
}

std::string GetLackText(GoodsType type) {
    if (type == GoodsType::Heart) return GameTableManager::GetText(1200015);
    return type == GoodsType::Gold ? GameTableManager::GetText(1200014) : std::string();
}

// --- Leaving a stage

bool BoosterCheck(StageModeType mode, int stageIndex, DialogCallBack&& callBack) {
    return mode == StageModeType::Normal && stageIndex == CachingManager::GetBestStageNormal() &&
           BooosterCheck(std::move(callBack));
}

bool BooosterCheck(DialogCallBack&& callBack) {
    const EventApiData* event = CachingManager::GetOpenedEventData(LimitedEvent::BOOSTER);
    if (!event || event->last == 0) return false;
    return UIWindowDialogStageEventCacel::Open(
        engine::Format(GameTableManager::GetText(1019009), event->last), GameTableManager::GetText(1019011),
        GetBoosterSpriteName(event->last), 0, std::move(callBack));
}

bool BombCheck(DialogCallBack&& callBack) {
    const int count = QuestManager::Instance().GetBlockData(kBombBlock);
    if (count <= 0 || CachingManager::IsOpenedEvent(LimitedEvent::BOMB) <= 0) return false;
    return UIWindowDialogStageEventCacel::Open(GameTableManager::GetText(1019017),
                                               GameTableManager::GetText(1019016), "icon_event_bomb_01",
                                               count, std::move(callBack));
}

std::string_view GetBoosterSpriteName(int level) {
    switch (level) {
        case 1: return "icon_event_bomb_00";
        case 2: return "icon_event_bomb_03";
        case 3: return "icon_event_bomb_04";
        default: return {};
    }
}

}  // namespace game::UIUtils
