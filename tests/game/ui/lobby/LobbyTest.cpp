#include <vector>

#include "game/flow/MessageHandlers.h"
#include "game/net/GameAccountManager.h"
#include "game/player/AdStandIn.h"
#include "game/player/CachingManager.h"
#include "game/player/Goods.h"
#include "game/player/PlayerAnswers.h"
#include "game/player/Stages.h"
#include "game/services/TimeManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/ui/GameWindows.h"
#include "game/ui/collection/UIWindowLobbyCollect.h"
#include "game/ui/lobby/UIBoxRewardPopup.h"
#include "game/ui/lobby/UIWindowLobby.h"
#include "game/ui/lobby/UIWindowLobbyUIOff.h"
#include "game/ui/lobby/UIWindowTopWidget.h"
#include "game/ui/stage/UIWindowStageReady.h"

namespace game {
namespace {

constexpr int kStarPoint = 950702;

struct Lobby : GameWindows, MessageHost {
    Lobby() {
        MessageHost::Set(this);
        TimeManager::Instance()->StartTime();
        CachingManager::SetNewAccountDatas();
        CachingManager::SetNormalMaxStage();
        CachingManager::SetFinalStage(10012);
    }
    ~Lobby() override { MessageHost::Set(nullptr); }
    bool SendMessage(const IMessage& message) override { return MessageHandlers::Dispatch(message); }

    UIWindowLobby& Open() {
        book = manager.OpenModalWindow<UIWindowLobbyCollect>();
        auto* lobby = manager.OpenModalWindow<UIWindowLobby>();
        runtime.RunFor(1);
        return *lobby;
    }

    PlayerAnswers answers;
    AdStandIn ads;
    UIWindowLobbyCollect* book = nullptr;
};

TEST_F(Lobby, WhatAStageBroughtArrivesOnceAndOneAfterAnother) {
    UIWindowLobby& lobby = Open();
    const auto* goods = manager.FindUIWindow<UIWindowTopWidget>(true);
    const std::string gold = goods->mGold->text;
    lobby.LeaveForStage();
    CachingManager::AddItem(kStarPoint, 3);
    CachingManager::AddItem(static_cast<int>(GoodsType::Gold), 150);
    UIWindowLobby& later = Open();

    std::vector<std::string> seen;
    bool hasArrived = false;
    later.ComeHome([&hasArrived] { hasArrived = true; });
    for (int i = 0; i < 600 && !hasArrived; ++i) {
        const std::string now = later.mRewardStarIndex->text + (goods->mGold->text == gold ? "" : " gold");
        if (seen.empty() || seen.back() != now) seen.push_back(now);
        runtime.RunFrame();
    }
    EXPECT_TRUE(hasArrived);
    EXPECT_EQ(seen, (std::vector<std::string>{"0/20", "1/20", "2/20", "3/20", "3/20 gold"}));

    hasArrived = false;
    later.ComeHome([&hasArrived] { hasArrived = true; });
    EXPECT_TRUE(hasArrived);
}

}  // namespace
}  // namespace game
