#include "gallery/TownGallery.h"

#include <array>
#include <vector>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/app/EngineScenes.h"
#include "game/flow/MessageHandlers.h"
#include "game/net/GameAccountManager.h"
#include "game/net/WebStandIn.h"
#include "game/player/AdStandIn.h"
#include "game/player/CachingManager.h"
#include "game/player/Events.h"
#include "game/player/Goods.h"
#include "game/player/PlayerAnswers.h"
#include "game/player/Profile.h"
#include "game/player/Stages.h"
#include "game/services/TimeManager.h"
#include "game/tables/ItemTables.h"
#include "game/ui/collection/UIWindowLobbyCollect.h"
#include "game/ui/lobby/UIWindowLobby.h"
#include "game/windows/UIManager.h"

namespace {

using namespace game::Goods;

using namespace game;

const engine::DescribedClasses<TownGallery> kClass;

struct Messages : MessageHost {
    Messages() { MessageHost::Set(this); }
    bool SendMessage(const IMessage& message) override { return MessageHandlers::Dispatch(message); }
};

void RunEvents(const std::vector<std::pair<const char*, float>>& namesAndDays) {
    const std::int64_t now = TimeManager::Instance()->GetCurrentServerTimeLong();
    std::vector<EventMasterData> events;
    for (const auto& [name, days] : namesAndDays) {
        events.push_back({.name = name,
                          .widget = 1,
                          .id = std::ssize(events) + 1,
                          .begin = now - 1000,
                          .end = now + static_cast<std::int64_t>(days * 86400)});
    }
    CachingManager::SetEventMasterData(events);
    CachingManager::CheckEventData();
}

void Become(int clearedStages, int hearts, int gold, int pieces, int starPoints, int avatar) {
    CachingManager::SetFinalStage(CachingManager::ConvertStageIndex(clearedStages));
    CachingManager::SetHeart(hearts, TimeManager::Instance()->GetCurrentServerTimeLong() - 678);
    CachingManager::AddItem(10, gold - CachingManager::GetGoldCount());
    CachingManager::AddItem(8, pieces - CachingManager::GetGoodsPieceCount());
    CachingManager::AddItem(kStarPoint, starPoints);
    CachingManager::AddItem(avatar, 1);
    CachingManager::SetStandByAvatar(avatar);
    CachingManager::ExpireDataRefresh();  // brings the day's quests
}

}  // namespace

void TownGallery::OnCreated() {
    static AdStandIn ads;
    static WebStandIn server;
    static PlayerAnswers answers;
    static Messages messages;
    GameAccountManager::Instance().SetAccount(7, false, "FW-20471");
    TimeManager::Instance()->StartTime();
    TimeManager::Instance()->SetRealServerTime(TimeManager::Instance()->GetCurrentServerTimeLong());
    CachingManager::SetNormalMaxStage();
}

void TownGallery::OnClickFull() {
    RunEvents({{"MARBLE", 2.6f}, {"ROULETTE", 1.1f}, {"FORTUNE", 0.27f}});
    Become(128, 3, 12480, 342, 20, 601);
    OpenTown();
}

void TownGallery::OnClickQuiet() {
    Become(8, 5, 350, 4, 8, 601);
    OpenTown();
}

void TownGallery::OnClickOutOfHearts() {
    RunEvents({{"MARBLE", 2.6f}});
    Become(128, 0, 1615, 342, 14, 601);
    OpenTown();
}

void TownGallery::OnClickAllWon() {
    RunEvents({{"MARBLE", 2.6f}, {"FORTUNE", 0.27f}});
    Become(150, 5, 48200, 1204, 14, 602);
    CachingManager::AddItem(404, 24);
    OpenTown();
}

void TownGallery::OnClickHome() {
    Become(128, 4, 12480, 342, 14, 601);
    OpenTown();
    auto* lobby = UIManager::Instance().FindUIWindow<UIWindowLobby>(true);
    lobby->LeaveForStage();
    Become(129, 4, 12630, 343, 3, 601);
    lobby->SetInfo({});
    lobby->ComeHome([] {});
}

void TownGallery::OpenTown() {
    Object().SetActive(false);
    EngineScenes::MakeTown();
    UIManager::Instance().OpenModalWindow<UIWindowLobbyCollect>();
    UIManager::Instance().OpenModalWindow<UIWindowLobby>();
}
