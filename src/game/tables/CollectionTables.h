#pragma once

#include <cstdint>
#include <string>

#include "engine/core/ClassInfo.h"
#include "game/tables/GameTableManager.h"

namespace game {

// "collect_group.csv"
struct CollectGroupTable {
    int index = 0;
    std::int16_t orderNum = 0;
    std::int16_t openType = 0;
    std::int16_t openNum = 0;
    std::int16_t group = 0;
    std::int16_t grouptype = 0;
    std::string groupPrefab;
    std::string nameImg;
    DESCRIBE(CollectGroupTable, engine::NoBase, index, orderNum, openType, openNum, group, grouptype,
             groupPrefab, nameImg)
};

// "collect_goods.csv"
struct CollectGoodsTable {
    int index = 0;
    int group = 0;
    std::int16_t pieceType = 0;
    std::string collectGoodsImg;
    std::string collectImg;
    std::string itemIndex;
    std::uint8_t price = 0;
    DESCRIBE(CollectGoodsTable, engine::NoBase, index, group, pieceType, collectGoodsImg, collectImg,
             itemIndex, price)
};

// "collect_piece.csv"
struct CollectPieceTable {
    std::int16_t index = 0;
    std::uint16_t pieceNum = 0;
    std::string pieceImg;
    DESCRIBE(CollectPieceTable, engine::NoBase, index, pieceNum, pieceImg)
};

namespace GameTableManager {

void LoadCollectGoodsTable();
void WrappingCollectGoodsTable();

RowList<CollectGroupTable> GetOpenCollectGroupCount();  // the groups, not their count
bool IsOpenCollectGroup(const CollectGroupTable& group);
RowList<CollectGoodsTable> GetGoodsListFromGroup(int groupId);
int GetMaxGoodsCntFromGroup(int groupId);
std::string GetPieceTypeName(int pieceTypeNum);
int GetTotalPieceCntFromGoods(int goodsId);

}  // namespace GameTableManager

}  // namespace game
