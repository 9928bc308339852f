#include <string>

#include "Rounds.h"
#include "engine/widgets/InputLock.h"
#include "game/flow/UIIntInfoData.h"
#include "game/player/Attendance.h"
#include "game/player/Collection.h"
#include "game/player/Goods.h"
#include "game/player/Items.h"
#include "game/tables/CollectionTables.h"
#include "game/ui/WildTaps.h"
#include "game/ui/collection/BookWindows.h"

namespace game {
namespace {

constexpr int kPiece = 8, kTicket = 950100, kFirstAvatar = 601, kLastAvatar = 612;

// A player who owns a lot and taps at random.
struct BookMischief : BookWindows {
    void RunWild(const std::string& window, int goods = 0) {
        SCOPED_TRACE(window);
        for (int step = 0; step < Rounds(120); ++step) {
            if (!manager.FindUIWindow(window)) {
                auto info = std::make_shared<UIIntInfoData>();
                info->mValue = goods;
                manager.OpenModalWindow(window, std::move(info));
                runtime.RunFor(0.5f);
            }
            chance.Range(0, 12) == 0 ? PressBack() : TapSomeButton(*this, chance);
            runtime.RunFor(static_cast<float>(chance.Range(0, 12)) / 10);
        }
        runtime.RunFor(6);
        EXPECT_FALSE(engine::InputLock::IsAnyLocked());
    }
    static int OpenedPieces() {
        constexpr int kShelf = 100;
        auto begun = GameTableManager::GetGoodsListFromGroup(kShelf);
        begun.resize(CachingManager::GetGoodsItemCount(kShelf));
        int opened = 0;
        for (const auto& goods : begun) {
            opened += GameTableManager::GetTotalPieceCntFromGoods(goods->index) -
                      static_cast<int>(CachingManager::GetRemainPieceIndexList(goods->index).size());
        }
        return opened;
    }
    static int Avatars() {
        int owned = 0;
        for (int avatar = kFirstAvatar; avatar <= kLastAvatar; ++avatar) {
            owned += CachingManager::IsHaveItem(avatar);
        }
        return owned;
    }

    engine::Random chance{5};
};

TEST_F(BookMischief, EachPieceThatWasPaidIsOpen) {
    CachingManager::AddItem(kPiece, 30);
    const int pieces = CachingManager::GetGoodsPieceCount(), opened = OpenedPieces();
    RunWild("UIWindowCollect", 101);
    EXPECT_GT(OpenedPieces(), opened);
    EXPECT_EQ(OpenedPieces() - opened, pieces - CachingManager::GetGoodsPieceCount());
}

TEST_F(BookMischief, EachTicketBroughtAnAvatar) {
    CachingManager::AddItem(kTicket, 9);
    const int avatars = Avatars();
    RunWild("UIWindowGacha");
    EXPECT_GT(Avatars(), avatars);
    EXPECT_EQ(Avatars() - avatars, 9 - CachingManager::GetItemCount(kTicket));
}

TEST_F(BookMischief, StampsAndStepsOfThePassAreTakenOnce) {
    CachingManager::GetAttendCache().attendCnt = 12;
    RunWild("UIWindowBattlePass");
    EXPECT_GT(CachingManager::GetAttendReceiveCount(true), 0);
    EXPECT_EQ(CachingManager::GetAttendReceiveCount(false), 0);
    const int stamp = CachingManager::GetLoginRewardIndex();
    RunWild("UIWindowAttendance");
    EXPECT_LE(CachingManager::GetLoginRewardIndex(), stamp == 0 ? 101 : stamp + 1);
}

}  // namespace
}  // namespace game
