#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/core/Enum.h"

namespace game {

ENUM(LimitDayType, None, Once, Day, Week, Month)

ENUM(ItemType, NONE = -1, GOODS, AVATAR, ITEMS, ADREMOVE)

// Items that are money of some kind.
ENUM(GoodsType, None = 0, Heart = 5, Diamond, Advertisement, GoodsPiece, Cash, Gold)

ENUM(ShopTabTalbeType, None, Diamond, Gold, Heart, Characters, Package, AdRemove = 7, GoldTop = 10,
     StartSkill1 = 101, StartSkill2, StartSkill3, IngameSkill1, IngameSkill2, IngameSkill3)

// "item.csv"
struct ItemTable {
    std::int16_t show = 0;
    std::int16_t sortTop = 0;
    std::int16_t limitType = 0;
    std::int16_t timeCheck = 0;
    std::int16_t getAll = 0;
    int invenType = 0;
    int index = 0;  // the item id
    int name = 0;   // text
    int desc = 0;   // text
    int limitTime = 0;
    int package = 0;
    int baseId = 0;
    std::string icon;
    std::string iconlist;
    DESCRIBE(ItemTable, engine::NoBase, show, sortTop, limitType, timeCheck, getAll, invenType, index, name,
             desc, limitTime, package, baseId, icon, iconlist)
};

// "piece.csv"
struct PieceTable {
    std::int16_t target = 0;
    std::int16_t targetType = 0;
    int index = 0;
    std::string imgBG;
    std::string imgTop;
    DESCRIBE(PieceTable, engine::NoBase, target, targetType, index, imgBG, imgTop)
};

// "gacha.csv"
struct GachaTable {
    std::int16_t type = 0;  // the group that is drawn from
    int index = 0;
    int probability = 0;  // weight within the group
    int itemId = 0;
    int count = 0;
    DESCRIBE(GachaTable, engine::NoBase, type, index, probability, itemId, count)
};

// "package.csv"
struct PackageTable {
    int index = 0;
    std::vector<int> content;         // items
    std::vector<std::int64_t> count;  // of each item
    std::string shopImg;
    DESCRIBE(PackageTable, engine::NoBase, index, content, count, shopImg)
};

// "shop.csv"
struct ShopTable {
    LimitDayType limitType{};    // how often it can be bought
    std::int16_t moneyType = 0;  // goods paid with; 9: bought in the store
    std::int16_t tab = 0;
    std::int16_t onSale = 0;
    std::int16_t textSynth = 0;
    std::int16_t limitCount = 0;
    std::int16_t imgSize = 0;
    std::int16_t promotionType = 0;
    int index = 0;
    int itemId = 0;
    int itemCount = 0;
    int bonus = 0;
    int price = 0;
    int itemIndex = 0;
    int sort = 0;
    int promotionValue = 0;
    int cooltime = 0;
    std::string productId_i;
    std::string productId_g;
    std::string productId_s;
    DESCRIBE(ShopTable, engine::NoBase, limitType, moneyType, tab, onSale, textSynth, limitCount, imgSize,
             promotionType, index, itemId, itemCount, bonus, price, itemIndex, sort, promotionValue, cooltime,
             productId_i, productId_g, productId_s)
};

// What overrides single values of a row.
struct ItemConfigData {
    int id = 0;  // item
    std::int16_t show = 0;
};

struct GachaConfigData {
    int id = 0;  // item
    int probability = 0;
};

struct ShopConfigData {
    int id = 0;  // row of ShopTable
    int sort = 0;
    std::int16_t onSale = 0;
};

}  // namespace game
