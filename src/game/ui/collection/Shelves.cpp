#include "game/ui/collection/Shelves.h"

#include "engine/core/Format.h"
#include "game/player/Collection.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIUtils.h"

namespace game::Shelves {

std::string NameOf(int group) {
    constexpr int kFirstName = 2'140'000;
    return GameTableManager::GetText(kFirstName + group);
}

std::string CountOf(int group) {
    return engine::Format("{0}/{1}", CachingManager::GetGoodsCompletCount(group),
                          GameTableManager::GetMaxGoodsCntFromGroup(group));
}

float ShareOf(int group) {
    return UIUtils::ShareOf(CachingManager::GetGoodsCompletCount(group),
                            GameTableManager::GetMaxGoodsCntFromGroup(group));
}

bool IsAvailable(const CollectGoodsTable& goods) {
    return CachingManager::GetGoodsIndex(goods.group) >= goods.index;
}

int PercentOf(const CollectGoodsTable& goods) {
    if (!IsAvailable(goods)) return 0;
    const int closed = static_cast<int>(CachingManager::GetRemainPieceIndexList(goods.index).size());
    const int all = GameTableManager::GetTotalPieceCntFromGoods(goods.index);
    if (closed == 0) return 100;
    return all == 0 ? 0 : (all - closed) * 100 / all;
}

}  // namespace game::Shelves
