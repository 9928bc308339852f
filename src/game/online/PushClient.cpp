#include "game/online/PushClient.h"

#include <string_view>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/flow/UIEvent.h"
#include "game/net/AccountTerms.h"
#include "game/net/GameConfiguration.h"
#include "game/player/CachingManager.h"
#include "game/player/Goods.h"
#include "game/services/AttributionManager.h"
#include "game/services/LocalNotification.h"
#include "game/services/PushService.h"
#include "game/services/TimeManager.h"
#include "game/tables/AttendanceTables.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/LocailManager.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

const engine::DescribedClasses<PushClient> kClass;

constexpr const char* kUniversal = "universal";
constexpr const char* kPlatformTopics[]{"mirt_aos", "mirt_ios"};
constexpr int kHeartNotice = 1, kDormantNotice = 10;  // ids; one for each return gift, from 10 on
constexpr engine::Color kRed{1, 0, 0, 1};

constexpr int kMorning = 9, kEvening = 21;  // before and after, notices need IsNight()
constexpr int kLateEvening = 20, kTenOClock = 10;

std::string TopicOf(DomainType environment, std::string_view language) {
    return std::string(GameConfiguration::NameOf(environment)) + "_lang_" + std::string(language);
}

// On the device's own clock.
engine::DateTime Now() {
    const engine::Clock& clock = engine::Runtime::Get().clock;
    return engine::DateTime::FromUnixMilliseconds(clock.UtcMilliseconds())
        .AddSeconds(clock.LocalZone().utcOffset);
}

// Sends nothing if `due` has passed.
void Send(int id, int text, engine::DateTime due) {
    const std::int64_t delayMs = due.ToUnixMilliseconds() - Now().ToUnixMilliseconds();
    if (delayMs <= 0) return;
    LocalNotification::Get().SendNotification({.id = id,
                                               .delayMs = delayMs,
                                               .title = engine::Runtime::Get().application.productName,
                                               .message = GameTableManager::GetText(text),
                                               .color = ToNoticeColor(kRed)});
}

// Ten in the morning of that day or, if it is late, of the next.
engine::DateTime NextMorning(engine::DateTime moment) {
    const bool isLate = moment.ToParts().hour >= kLateEvening;
    return moment.Date().AddDays(isLate ? 1 : 0).AddSeconds(kTenOClock * 3600);
}

void NoteConsent(std::int64_t UserTabData::*when) {
    CachingManager::GameCache().userCache.user.*when = TimeManager::Instance()->GetCurrentServerTimeLong();
    CachingManager::DirtyCaching();
}

}  // namespace

void PushClient::OnCreated() {
    PushManager::Set(this);
    PushService::Get().ListenToToken([](std::string token) {
        engine::Runtime::Get().mainThread.Post(
            [token = std::move(token)] { AttributionManager::Get().OnPushToken(token); });
    });
}

void PushClient::OnDestroyed() {
    UIEvent::RemoveEvent<EventLangueChange, &PushClient::OnLanguageChanged>(*this);
}

void PushClient::Initialize() {
    UIEvent::AddEvent<EventLangueChange, &PushClient::OnLanguageChanged>(*this);
    UnsubscribeAll();
}

// --- What the player wants

void PushClient::SetManage(bool isWanted) {
    if (isWanted) NoteConsent(&UserTabData::pushAgreed);
    PushManager::SetManage(isWanted);
    isWanted ? SubscribeAll() : UnsubscribeAll();
}

void PushClient::SetNight(bool isWanted) {
    if (isWanted) NoteConsent(&UserTabData::npushAgreed);
    PushManager::SetNight(isWanted);
}

// --- Topics

std::string PushClient::CurTopic() {
    return TopicOf(GameConfiguration::DomainType_Static(),
                   LocailManager::Instance().LanguageTypeToCountryCode());
}

void PushClient::OnLanguageChanged() {
    UnsubscribeAll();
    SubscribeAll();
}

void PushClient::SubscribeAll() {
    if (!IsManage()) return;
    PushService& service = PushService::Get();
    const std::string_view language = LocailManager::Instance().LanguageTypeToCountryCode();
    service.Subscribe(CurTopic());
    if (language != "kr" && language != "jp") {
        service.Subscribe(TopicOf(GameConfiguration::DomainType_Static(), kUniversal));
    }
    service.Subscribe(kPlatformTopics[0]);
}

// Also from the topics of other languages and of test versions, which the player may have had before.
void PushClient::UnsubscribeAll() {
    constexpr const char* kLanguages[]{kUniversal, "kr", "jp", "en", "cn", "tw", "es", "pt",
                                       "fr",       "de", "it", "tr", "pl", "nl", "ru"};
    for (const DomainType environment :
         {DomainType::Dev, DomainType::Alpha, DomainType::Beta, DomainType::Qa, DomainType::Production}) {
        for (const char* language : kLanguages)
            PushService::Get().Unsubscribe(TopicOf(environment, language));
    }
    for (const char* topic : kPlatformTopics) PushService::Get().Unsubscribe(topic);
    CancelAll();
}

// --- Notifications while the player is away

void PushClient::OnApplicationPaused(bool paused) {
    if (!paused) return CancelAll();
    RegisterHeart();
    RegisterDormant();
}

void PushClient::CancelAll() {
    LocalNotification::Get().CancelNotification(kHeartNotice);
    const int gifts = static_cast<int>(GameTableManager::GetReturnGiftTables().size());
    for (int i = 0; i < gifts; ++i) LocalNotification::Get().CancelNotification(kDormantNotice + i);
}

bool PushClient::IsReceiveNightPush(engine::DateTime target) {
    const int hour = target.ToParts().hour;
    return (!AccountTerms::MustAgreedPush() && IsNight()) || (hour >= kMorning && hour < kEvening);
}

void PushClient::RegisterHeart() {
    constexpr int kHeartsAreFull = 1017000;
    if (!IsHeartFull()) return;
    CachingManager::UpdateHeartTime();
    if (CachingManager::GetTotalHeartCount() == GameTableManager::ContentsConf()->heartMax) return;
    const engine::DateTime due = Now().AddSeconds(CachingManager::GetHeartFullTime());
    if (IsReceiveNightPush(due)) Send(kHeartNotice, kHeartsAreFull, due);
}

void PushClient::RegisterDormant() {
    constexpr int kIsMissed = 1017001;
    if (!IsManage()) return;
    int id = kDormantNotice;
    for (const Row<ReturnGiftTable>& gift : GameTableManager::GetReturnGiftTables()) {
        const engine::DateTime due = Now().AddDays(gift->day);
        Send(id++, kIsMissed, IsNight() ? due : NextMorning(due));
    }
}

}  // namespace game
