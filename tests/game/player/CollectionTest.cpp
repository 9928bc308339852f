#include "game/player/Collection.h"
#include "game/player/PlayerState.h"
#include "game/tables/CollectionTables.h"

namespace game {
namespace {

struct CollectionTest : PlayerState {
    CollectionTest() {
        Table<CollectGoodsTable>(
            {{.index = 101, .group = 100, .pieceType = 1}, {.index = 102, .group = 100, .pieceType = 2}});
        Table<CollectPieceTable>({{.index = 1, .pieceNum = 2}, {.index = 2, .pieceNum = 6}});
    }
};

TEST_F(CollectionTest, AGroupIsFilledPieceByPiece) {
    EXPECT_EQ(CachingManager::GetGoodsCompletCount(100), 0);
    EXPECT_EQ(CachingManager::GetGoodsIndex(100), 101);
    EXPECT_TRUE(CachingManager::SetGoodsPieceOpen(100, 1));
    EXPECT_FALSE(CachingManager::SetGoodsPieceOpen(100, 2));
    EXPECT_FALSE(CachingManager::IsComplete(100));
    EXPECT_FALSE(CachingManager::IsGoodsPieceOpen(100, 101, 0));
    EXPECT_TRUE(CachingManager::IsGoodsPieceOpen(100, 102, 0));
    CachingManager::SetGoodsPieceOpen(100, 0);
    EXPECT_TRUE(CachingManager::IsComplete(100));

    CachingManager::SetNextGoods(100);
    EXPECT_EQ(CachingManager::GetGoodsItemCount(100), 2);
    EXPECT_EQ(CachingManager::GetGoodsCompletCount(100), 1);
    EXPECT_EQ(CachingManager::GetRemainPieceIndexList(102).size(), 6u);
    EXPECT_TRUE(CachingManager::GetRemainPieceIndexList(101).empty());

    CachingManager::SetNextGoods(100);
    EXPECT_TRUE(CachingManager::IsGoodsGroupComplete(100));
    EXPECT_EQ(CachingManager::GetGoodsIndex(100), 102);
    EXPECT_EQ(CachingManager::GetGoodsCompletCount(100), 2);
}

TEST_F(CollectionTest, OpenPiecesStayWhenTheTableCutsTheGoodsAnew) {
    state.inventoryCache.collects.Set(100, {.groupId = 100, .goodsId = 102, .collect = {1, 0, 1, 1}});
    EXPECT_EQ(CachingManager::GetRemainPieceIndexList(102), (std::vector<std::uint8_t>{1, 4, 5}));
}

TEST_F(CollectionTest, APictureCutIntoFewerPiecesThanAreOpenMakesRoomForTheNext) {
    state.inventoryCache.collects.Set(100, {.groupId = 100, .goodsId = 101, .collect = {1, 1, 0}});
    EXPECT_EQ(CachingManager::GetGoodsIndex(100), 102);
    EXPECT_EQ(CachingManager::GetRemainPieceIndexList(102).size(), 6u);
}

TEST_F(CollectionTest, AFullShelfThatGrowsGoesOnAfterItsRewardAndLeavesTheNextOneOpen) {
    const CollectGroupTable next{.index = 200, .openType = 2, .openNum = 100};
    state.inventoryCache.collects.Set(100, {.groupId = 100, .goodsId = 102, .isComplete = true});
    state.inventoryCache.collects.Set(200, {.groupId = 200, .goodsId = 201, .collect = {0, 1}});
    Table<CollectGoodsTable>({{.index = 103, .group = 100, .pieceType = 1}});
    GameTableManager::WrappingCollectGoodsTable();
    EXPECT_TRUE(CachingManager::IsGoodsGroupComplete(100));
    CachingManager::AddGoodsGroupRewarded(100);
    EXPECT_FALSE(CachingManager::IsGoodsGroupComplete(100));
    EXPECT_EQ(CachingManager::GetRemainPieceIndexList(103).size(), 2u);
    EXPECT_TRUE(GameTableManager::IsOpenCollectGroup(next));
    state.inventoryCache.collects.Find(200)->collect = {0, 0};
    EXPECT_FALSE(GameTableManager::IsOpenCollectGroup(next));  // nothing on this shelf has been opened
}

TEST_F(CollectionTest, ARewardIsTakenOnce) {
    CachingManager::AddGoodsGroupRewarded(100);
    EXPECT_FALSE(CachingManager::IsGoodsGroupRewarded(100));
    CachingManager::SetNextGoods(100);
    CachingManager::AddGoodsGroupRewarded(100);
    CachingManager::AddGoodsGroupRewarded(100);
    EXPECT_TRUE(CachingManager::IsGoodsGroupRewarded(100));
    EXPECT_EQ(state.inventoryCache.collectRewarded.size(), 1u);
}

}  // namespace
}  // namespace game
