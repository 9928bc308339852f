#include "game/player/requests/Sync.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "game/flow/PlayerHost.h"
#include "game/foundation/Awaited.h"
#include "game/foundation/Singleton.h"
#include "game/net/AccountHost.h"
#include "game/net/records/AccountPackets.h"
#include "game/net/records/CachePackets.h"
#include "game/player/Attendance.h"
#include "game/player/CacheFiles.h"
#include "game/player/CachingManager.h"
#include "game/player/Events.h"
#include "game/player/FriendManager.h"
#include "game/player/Profile.h"
#include "game/player/Uploads.h"
#include "game/player/requests/CacheRequests.h"
#include "game/player/requests/MailRequests.h"
#include "game/services/SystemManager.h"
#include "game/services/TimeManager.h"

namespace game::CachingManager {
namespace {

void Tell(const OnResult& onCallback, bool result) {
    if (onCallback) onCallback(result);
}

bool IsSignedIn() {
    return GameAccountManager::Instance().HasUserKey();
}

}  // namespace

// --- To the server

namespace {

struct Uploads : Singleton<Uploads> {
    engine::RoutineHandle last;  // each waits for the one before
};

enum class Extent { Changes, All };

// What would be sent now. When an earlier upload may have arrived, the server may have what the snapshot
// doesn't say: then all rows go.
engine::Function<void(WebManager::OnAnswer)> Freeze(Extent extent, bool isSure) {
    if (extent == Extent::All) {
        return [state = CreateFullUpload()](WebManager::OnAnswer onAnswer) {
            RequestCacheAllUpload(state, std::move(onAnswer));
        };
    }
    return [changes = isSure ? CreateChangeUpload() : CreateWholeChangeUpload()](
               WebManager::OnAnswer onAnswer) { RequestCacheChangeUpload(changes, std::move(onAnswer)); };
}

// What was sent is known there now. What has changed since keeps the working copy's stamp apart.
void Acknowledge(std::int64_t stamp, bool inStep) {
    if (stamp == 0) stamp = HasTableCache() ? GetTableSID() : SentCache().syncId;
    UpdateTableCache(GameTableFile(stamp, SentCache().states.back()));
    SetInStep(inStep);
    SentCache().Delete();
}

engine::Routine Upload(Extent extent, OnResult onCallback, engine::RoutineHandle before) {
    co_await before;
    const bool isSure = SentCache().states.empty();
    engine::Function<void(WebManager::OnAnswer)> send;
    std::optional<std::int64_t> change;  // that was frozen; a save that is new has the stamp 0
    while (IsMailOpening() || GetGameSID() != change) {
        // A letter that was opened in vain goes back before a state is sent that doesn't have what was in it.
        co_await engine::Until([] { return !IsMailOpening(); });
        const Awaited<bool> areMailsBack;
        RequestMailsBack(areMailsBack.Expect());
        co_await areMailsBack.End();
        const bool isOver = !IsAsyncCaching() || !IsSignedIn() || !areMailsBack.Get().value_or(false);
        if (isOver || (change && SentCache().states.empty())) {  // another state has come
            Tell(onCallback, !IsAsyncCaching());
            co_return;
        }
        // The disk comes first, too: a crash must not leave an older state here than there.
        if (change) SentCache().states.pop_back();
        change = GetGameSID();
        send = Freeze(extent, isSure);
        SentCache().Add(GameCache());
        SentCache().Write();
        GameCache().Write();
        const Awaited<bool> isSaved;
        CacheFiles::Get().WhenSaved([isSaved] { isSaved.Expect()(true); });
        co_await isSaved.End();
    }

    const Awaited<RSCallBackData> answer;
    send(answer.Expect());
    co_await engine::Until([answer] { return answer.IsOver() || !IsSignedIn(); });
    const RSCallBackData data = answer.Get().value_or(RSCallBackData());
    // Without what was sent another state has come meanwhile.
    const bool isKnown = data.success && !SentCache().states.empty();
    if (isKnown) {
        RequestUploadLogs({});
        Acknowledge(data.syncId, GetGameSID() == change);
    }
    Tell(onCallback, isKnown);
    co_await engine::RealSeconds(0.5f);  // or the next one would be taken for a second tap
}

void StartUpload(Extent extent, OnResult onCallback) {
    if (!IsAsyncCaching()) return Tell(onCallback, true);
    engine::RoutineHandle& last = Uploads::Instance().last;
    last = TimeManager::Instance()->StartRoutine(Upload(extent, std::move(onCallback), last));
}

// Those that were sent, each once: others have come since, and the oldest may have gone.
template <class Log>
void RemoveSent(std::vector<Log>& logs, const std::vector<Log>& sent) {
    auto next = sent.begin();
    std::vector<Log> left;
    for (const Log& log : logs) {
        const auto found = std::find(next, sent.end(), log);
        if (found == sent.end()) {
            left.push_back(log);
        } else {
            next = found + 1;
        }
    }
    logs = std::move(left);
}

}  // namespace

void RequestUploadChangedCache(OnResult onCallback) {
    StartUpload(Extent::Changes, std::move(onCallback));
}

void RequestUploadAllCached(OnResult onCallback) {
    StartUpload(Extent::All, std::move(onCallback));
}

void RequestUploadLogs(OnResult onCallback) {
    RQLogsUploadPacket packet{.udid = SystemManager::DeviceID,
                              .logs = LogsCache().commons,
                              .playLog2s = LogsCache().newPlays,
                              .returnLogs = LogsCache().userReturns,
                              .mailfailLogs = MailsOpenedInVain(),
                              .savefailLogs = LogsCache().savefailLogs};
    if (!LogsCache().shops.empty()) packet.shopLogs = LogsCache().GetShopLog();
    if (packet == RQLogsUploadPacket{.udid = packet.udid}) return Tell(onCallback, true);
    RequestLogsUpload(packet, [packet, onCallback = std::move(onCallback)](const RSCallBackData& data) {
        if (data.success) {
            GameLogFile& logs = LogsCache();
            RemoveSent(logs.commons, packet.logs);
            RemoveSent(logs.newPlays, packet.playLog2s);
            RemoveSent(logs.shops, packet.shopLogs.value_or(std::vector<ShopLogData>()));
            RemoveSent(logs.userReturns, packet.returnLogs);
            RemoveSent(logs.mailfailLogs, packet.mailfailLogs);
            RemoveSent(logs.savefailLogs, packet.savefailLogs);
            logs.HasLogs() ? logs.Write() : logs.Delete();
        }
        Tell(onCallback, data.success);
    });
}

// Whatever is new here.
static void RequestUpload(OnResult onCallback) {
    (HasTableCache() ? RequestUploadChangedCache : RequestUploadAllCached)(std::move(onCallback));
}

engine::Routine RequestWriteCacheWithUpload() {
    WriteGameCaching(false);
    if (!IsSignedIn() || !WebManager::Get().IsConnectInternet()) co_return;
    const Awaited<bool> isKnown(60);
    RequestUpload(isKnown.Expect());
    co_await isKnown.End();
    if (!isKnown.Get().value_or(false)) AccountHost::Get().Reconnect({});
}

// --- From the server

namespace {

engine::Routine Download(WebManager::OnAnswer responseCB) {
    const Awaited<RSCallBackData> answer;
    RequestCacheDownloadAll(answer.Expect());
    co_await engine::Until([answer] { return answer.IsOver() || !IsSignedIn(); });
    responseCB(answer.Get().value_or(RSCallBackData()));
}

}  // namespace

void RequestDownloadCaching(WebManager::OnAnswer responseCB) {
    if (!IsSignedIn()) return responseCB({});
    TimeManager::Instance()->StartRoutine(Download(std::move(responseCB)));
}

void RequestDownloadAndWriteCache(OnResult onCallback) {
    RequestDownloadCaching([onCallback = std::move(onCallback)](const RSCallBackData& download) mutable {
        WriteDownloadCaching(download, std::move(onCallback));
    });
}

void WriteDownloadCaching(const RSCallBackData& downCB, OnResult onCallback) {
    const auto* download = downCB.GetBody<RSCacheDownloadAllPacket>();
    const bool isThere = downCB.success && download;
    if (isThere) Adopt(downCB.syncId, *download);
    Tell(onCallback, isThere);
}

void Adopt(std::int64_t stamp, const RSCacheDownloadAllPacket& download) {
    SetAside();
    GameCache() = GamePlayFile(stamp, download, GameCache());
    GameCache().Write();
    UpdateTableCache(GameTableFile(stamp, download));
    SentCache().Delete();
    LogsCache().Delete();
    FriendManager::Instance().Initialize();
    PlayerHost::Get().OnStateReplaced();
}

// --- After a sign-in

namespace {

// A sign-in is none the worse for it: what couldn't be sent goes with the next upload.
OnResult Anyway(OnResult onCallback) {
    return [onCallback = std::move(onCallback)](bool) { Tell(onCallback, true); };
}

// This phone had it before, or has at least tried to give it its state. Older saves don't name their account.
bool IsOwnAccount(std::int64_t userKey) {
    if (!HasTableCache()) return GameCache().IsEqualUser(userKey);
    return TableCache().IsEqualUser(userKey) &&
           (GameCache().IsEqualUser(userKey) || GameCache().IsEqualUser(0));
}

// Then only the stamp is new, as an answer got lost, and what was done here since counts.
bool IsKnownState(const GameTableFile& state) {
    const auto isThis = [&state](const GameTableFile& known) { return IsSameState(known, state); };
    return std::ranges::any_of(SentCache().states, isThis) || (HasTableCache() && isThis(TableCache()));
}

// The account has never been played, only made; perhaps by this phone, which didn't hear of it.
bool IsUntouched(const GameTableFile& state) {
    return state.inventoryCache.pice.finalStage == 0 && state.userCache.attend.lastTime == 0;
}

// The server has lost its memory of the account that this phone has: what is here is all that is left of it.
bool IsForgotten(const RSLoginPacketBody& login) {
    const AuthUserInfo known = AccountHost::Get().CurrentAuthUser();
    return !known.userId.empty() && login.loginType == static_cast<int>(known.authType) &&
           (known.IsDevice() || login.uid == known.userId);
}

// What was played before the first sign-in becomes the account's.
void TakeAlong(std::int64_t stamp, OnResult onCallback) {
    GameCache().SetUserKey();
    SentCache().syncId = stamp;
    RequestUploadAllCached(Anyway(std::move(onCallback)));
}

void ForgetServer() {
    UpdateTableCache({});
    SentCache().Delete();
}

// The server's state isn't the one known here.
void Settle(const RSCallBackData& download, OnResult onCallback) {
    const auto* packet = download.GetBody<RSCacheDownloadAllPacket>();
    if (!download.success || !packet) return Tell(onCallback, false);
    const GameTableFile state(download.syncId, *packet);
    if (IsOfflineCaching() && IsUntouched(state)) return TakeAlong(download.syncId, std::move(onCallback));
    if (!IsOwnAccount(state.userKey) || !IsKnownState(state)) {
        return WriteDownloadCaching(download, std::move(onCallback));
    }
    UpdateTableCache(state);
    SetInStep(false);
    RequestUploadChangedCache(Anyway(std::move(onCallback)));
}

}  // namespace

void RequestSyncCaching(const RSCallBackData& loginCB, OnResult onCallback) {
    const auto* login = loginCB.GetBody<RSLoginPacketBody>();
    if (!login) return Tell(onCallback, false);

    if (login->IsNewAccount()) {
        if (HasTableCache() && IsForgotten(*login)) ForgetServer();
        if (IsOfflineCaching()) return TakeAlong(loginCB.syncId, std::move(onCallback));
        SetNewAccountCaching();
    } else if (IsOwnAccount(login->userKey) && !GameCache().Invalide() &&
               loginCB.syncId == (HasTableCache() ? GetTableSID() : SentCache().syncId)) {
        return RequestUpload(Anyway(std::move(onCallback)));
    }
    RequestDownloadCaching([onCallback = std::move(onCallback)](const RSCallBackData& download) mutable {
        Settle(download, std::move(onCallback));
    });
}

void SetUserCaching(const RSLoginPacketBody& response) {
    SetUserName(response.name);
    SetUserPID(response.pid);
    SetBannerData(response.banners);
    SetEventMasterData(response.eventMasters);
    SetLoginTimeZone(response.timeZone, response.timeGap);
    SetGiftInfo(response.lastTime, response.giftId, response.giftQty);
    SetLastGamePlayTime();
    GameCache().Write();
    RefreshForToday();
}

}  // namespace game::CachingManager
