#include "game/flow/UIEvent.h"
#include "game/net/GameConfiguration.h"
#include "game/online/AttributionClient.h"
#include "game/online/AttributionStandIn.h"
#include "game/online/NoticesStandIn.h"
#include "game/online/PushClient.h"
#include "game/player/Goods.h"
#include "game/player/PlayerState.h"
#include "game/services/ServiceSettings.h"
#include "game/services/SystemManager.h"
#include "game/tables/AttendanceTables.h"
#include "game/tables/LocailManager.h"
#include "game/ui/GameWindows.h"

namespace game {
namespace {

struct Notices : PlayerState {
    Notices() {
        conf.heartMax = 5;
        GameTableManager::SetConfiguration(MakeRow(conf));
        Table<ReturnGiftTable>({{.day = 0, .index = 1}, {.day = 3, .index = 2}});
        GameTableManager::SetReturnGiftTable();
        SetUtc(Utc("2026-09-22 21:30:00"));
        NoticesStandIn::Instance();
        push.Initialize();
    }

    // The notices that wait, each as "10 2026-09-23 10:00".
    std::vector<std::string> Waiting() const {
        std::vector<std::string> waiting;
        for (const auto& notice : NoticesStandIn::Instance()->All().notices) {
            if (notice.isCancelled || notice.due <= runtime.clock.UtcSeconds()) continue;
            const auto due = engine::DateTime::FromUnixMilliseconds(notice.due * 1000);
            waiting.push_back(std::to_string(notice.id) + due.ToText(" yyyy-MM-dd HH:mm"));
        }
        return waiting;
    }
    const std::vector<std::string>& Topics() const { return NoticesStandIn::Instance()->All().topics; }

    PushClient& push = *PushClient::Instance();
};

using Lines = std::vector<std::string>;

TEST_F(Notices, WaitOnlyWhileThePlayerIsElsewhere) {
    CachingManager::SetHeart(3, runtime.clock.UtcSeconds());
    runtime.SetApplicationPaused(true);
    const Lines both{"1 2026-09-22 22:30", "11 2026-09-25 21:30"};
    EXPECT_EQ(Waiting(), both);
    runtime.Quit();  // on top of the pause
    EXPECT_EQ(Waiting(), both);
    runtime.SetApplicationPaused(false);
    EXPECT_EQ(Waiting(), Lines());

    CachingManager::SetHeart(5, 0);
    push.SetManage(false);
    runtime.SetApplicationPaused(true);
    EXPECT_EQ(Waiting(), Lines());
}

TEST_F(Notices, LetThePlayerSleepUnlessHeAgrees) {
    const struct {
        const char* now;
        Lines waiting;
    } cases[]{
        {"2026-09-22 21:30:00", {"10 2026-09-23 10:00", "11 2026-09-26 10:00"}},
        {"2026-09-22 07:00:00", {"10 2026-09-22 10:00", "11 2026-09-25 10:00"}},
        {"2026-09-22 19:59:00", {"1 2026-09-22 20:59", "11 2026-09-25 10:00"}},  // 10:00 has passed
        {"2026-09-22 20:00:00", {"10 2026-09-23 10:00", "11 2026-09-26 10:00"}},
    };
    push.SetNight(false);
    for (const auto& [now, waiting] : cases) {
        SCOPED_TRACE(now);
        SetUtc(Utc(now));
        CachingManager::SetHeart(3, runtime.clock.UtcSeconds());
        runtime.SetApplicationPaused(true);
        EXPECT_EQ(Waiting(), waiting);
        runtime.SetApplicationPaused(false);
    }
}

TEST_F(Notices, FollowTheChoicesAndTheLanguage) {
    EXPECT_EQ(Topics(), Lines());
    push.SetManage(true);
    EXPECT_EQ(Topics(), (Lines{"develop_lang_en", "develop_lang_universal", "mirt_aos"}));
    EXPECT_EQ(state.userCache.user.pushAgreed, Now());
    LocailManager::Instance().ChangeLanguage(SystemLanguage::French, false);
    UIEvent::Invoke<EventLangueChange>();
    EXPECT_EQ(Topics(), (Lines{"develop_lang_fr", "develop_lang_universal", "mirt_aos"}));
    LocailManager::Instance().ChangeLanguage(SystemLanguage::Korean, false);
    UIEvent::Invoke<EventLangueChange>();
    EXPECT_EQ(Topics(), (Lines{"develop_lang_kr", "mirt_aos"}));
    GameConfiguration::Instance().mConnectDomainType = DomainType::Alpha;
    push.SubscribeAll();
    push.SetManage(false);
    GameConfiguration::Instance().mConnectDomainType = DomainType::Dev;
    EXPECT_EQ(Topics(), Lines());
    EXPECT_FALSE(PushManager::IsNight());
    EXPECT_FALSE(PushManager::IsHeartFull());
}

TEST(NoticeColors, AreThreeBytes) {
    EXPECT_EQ(ToNoticeColor({1, 0, 0, 1}), 16'711'680);
    EXPECT_EQ(ToNoticeColor({0, 1, 1, 0}), 65'535);
}

// --- What advertisers of the game are told

struct Told : GameWindows {
    Told() {
        AttributionStandIn::Instance();
        AdvertiserMay(false);
    }
    static void AdvertiserMay(bool track) { AttributionStandIn::Instance()->isTrackingAllowed = track; }
    static const std::deque<std::string>& All() { return AttributionStandIn::Instance()->Told(); }
};

TEST_F(Told, OnlyWhatHasAToken) {
    AttributionManager& attribution = *AttributionClient::Instance();
    runtime.RunFrame();
    EXPECT_EQ(All(), std::deque<std::string>{"sandbox"});
    EXPECT_EQ(SystemManager::AdvertisingID, "");
    attribution.CustomEventSend(AttributionEventToken::None);
    attribution.CustomStageEndEvent(12);
    attribution.TrackEvent();
    EXPECT_EQ(All().size(), 1u);
    attribution.CustomStageEndEvent(500);
    attribution.CutomEventSend(4.99, "EUR");
    const auto token = [](auto event) { return AttributionClient::GetEventToken(event); };
    EXPECT_EQ(All(), (std::deque<std::string>{"sandbox", token(AttributionEventToken::CL_Stage500Clear),
                                              token(AttributionEventToken::CL_Purchase) + " 4.99 EUR"}));
}

TEST_F(Told, WhoThePlayerIsOnlyIfHeAllowsIt) {
    AdvertiserMay(true);
    AttributionClient::Instance();
    runtime.RunFrame();
    EXPECT_EQ(All(), (std::deque<std::string>{"sandbox", "hardware ids"}));
    EXPECT_FALSE(SystemManager::AdvertisingID.empty());
    SystemManager::AdvertisingID.clear();
}

}  // namespace
}  // namespace game
