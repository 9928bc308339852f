#include "game/player/requests/Sync.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "game/flow/PlayerHost.h"
#include "game/flow/UIEvent.h"
#include "game/foundation/Awaited.h"
#include "game/foundation/Singleton.h"
#include "game/net/AccountHost.h"
#include "game/net/records/CachePackets.h"
#include "game/player/CacheFiles.h"
#include "game/player/CachingManager.h"
#include "game/player/Profile.h"
#include "game/player/Uploads.h"
#include "game/player/requests/CacheRequests.h"
#include "game/player/requests/TakeOver.h"
#include "game/services/Now.h"
#include "game/services/TimeManager.h"

// What was done here goes to the server, and what it shall do to the player's goods. One after another: each
// begins with what the one before has left.

namespace game::CachingManager {
namespace {

constexpr float kBetweenRequests = 0.6f;  // seconds; a closer one would be taken for a second tap

struct Turns : Singleton<Turns> {
    engine::RoutineHandle last;
    engine::Nanoseconds nextUpload = 0;
    std::weak_ptr<void> question;  // about goods, while the answer may come
};

void Tell(const OnResult& onCallback, bool result) {
    if (onCallback) onCallback(result);
}

bool IsSignedIn() {
    return GameAccountManager::Instance().HasUserKey();
}

bool IsInTouch() {
    return IsSignedIn() && IsSettled();
}

engine::Nanoseconds RealTime() {
    return engine::Runtime::Get().clock.RealTime();
}

// --- What has become of a question that was never answered?

// What has become of `before` elsewhere becomes of `own`, too.
void AddDifference(InventoryCache& own, const InventoryCache& before, const InventoryCache& after) {
    const auto add = [](auto& value, auto from, auto to) {
        value =
            static_cast<std::decay_t<decltype(value)>>(std::max(value + to - from, decltype(to - from)(0)));
    };
    add(own.gold.gold, before.gold.gold, after.gold.gold);
    add(own.gold.paidGold, before.gold.paidGold, after.gold.paidGold);
    add(own.gold.paidGoldSum, before.gold.paidGoldSum, after.gold.paidGoldSum);
    add(own.gold.usedGold, before.gold.usedGold, after.gold.usedGold);
    add(own.heart.heart, before.heart.heart, after.heart.heart);
    add(own.pice.star, before.pice.star, after.pice.star);
    for (const auto& [id, item] : after.items) {
        const ItemApiData* known = before.items.Find(id);
        ItemApiData* held = own.items.Find(id);
        const bool isOver = item.expire != 0 && item.expire <= Now();  // only there it isn't forgotten yet
        if (isOver || (known && *known == item)) continue;
        if (!held || (known && *held == *known)) {
            own.items.Set(id, item);
        } else {
            add(held->quantity, known ? known->quantity : 0, item.quantity);
            add(held->expire, known ? known->expire : 0, item.expire);
        }
    }
}

// Letters that were opened in vain lie in the box again once the server has heard of them. One that doesn't
// want to isn't asked for ever.
engine::Routine PutMailsBack(OnResult onCallback) {
    constexpr std::int64_t kDay = 86'400;
    const std::int64_t now = TimeManager::Instance()->GetLogDate();
    const bool isDue = std::ranges::any_of(LogsCache().mailfailLogs, [now](const MailfailLog& log) {
        return std::abs(now - log.date) < 3 * kDay;
    });
    if (!isDue) {
        Tell(onCallback, true);
        co_return;
    }
    const Awaited<bool> areBack;
    RequestUploadLogs(areBack.Expect());
    co_await areBack.End();
    Tell(onCallback, areBack.Get().value_or(false));
}

// As long as no other phone has taken over, only a question changes something there: so what isn't as it was
// known is what the last one has brought, or cost.
engine::Routine FindOut(OnResult onCallback) {
    const Awaited<bool> areMailsBack;
    co_await PutMailsBack(areMailsBack.Expect());
    if (!areMailsBack.Get().value_or(false) || !SentCache().hasAsked) {
        Tell(onCallback, areMailsBack.Get().value_or(false));
        co_return;
    }
    const Awaited<RSCallBackData> answer;
    RequestDownloadCaching(answer.Expect());
    co_await answer.End();
    const RSCallBackData data = answer.Get().value_or(RSCallBackData());
    const auto* download = data.GetBody<RSCacheDownloadAllPacket>();
    if (!data.success || !download || !SentCache().hasAsked || !IsInTouch()) {
        co_await engine::RealSeconds(kBetweenRequests);
        Tell(onCallback, false);
        co_return;
    }
    const GameTableFile there(data.syncId != 0 ? data.syncId : GetTableSID(), *download);
    AddDifference(GameCache().inventoryCache, TableCache().inventoryCache, there.inventoryCache);
    SetUserName(there.userCache.user.name);
    SetUserNameCount(there.userCache.user.nameCnt);
    LogsCache().mailfailLogs.clear();
    LogsCache().Write();
    UpdateTableCache(there);
    SentCache().Delete();
    DirtyCaching();
    UIEvent::Invoke<EventGoodsChange>();
    Tell(onCallback, true);
}

// --- What was done here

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

engine::Routine Upload(Extent extent, OnResult onCallback) {
    const Awaited<bool> isClear;
    co_await FindOut(isClear.Expect());
    if (!isClear.Get().value_or(false)) {
        Tell(onCallback, !IsAsyncCaching());
        co_return;
    }
    const bool isSure = SentCache().states.empty();
    engine::Function<void(WebManager::OnAnswer)> send;
    std::optional<std::int64_t> change;  // that was frozen; a save that is new has the stamp 0
    while (GetGameSID() != change) {
        const bool isOver = !IsAsyncCaching() || !IsInTouch();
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

    engine::Nanoseconds& next = Turns::Instance().nextUpload;
    if (RealTime() < next) co_await engine::RealSeconds(engine::ToSeconds(next - RealTime()));
    next = RealTime() + engine::FromSeconds(kBetweenRequests);
    if (!IsInTouch()) {
        Tell(onCallback, false);
        co_return;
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
}

// Whoever has just signed in may get another state first.
engine::Routine WaitForTurn(engine::RoutineHandle before) {
    co_await before;
    co_await engine::Until([] { return IsSettled() || !IsSignedIn(); });
}

engine::Routine UploadInTurn(Extent extent, OnResult onCallback, engine::RoutineHandle before) {
    co_await WaitForTurn(before);
    co_await Upload(extent, std::move(onCallback));
}

void StartUpload(Extent extent, OnResult onCallback) {
    if (!IsAsyncCaching()) return Tell(onCallback, true);
    engine::RoutineHandle& last = Turns::Instance().last;
    last = TimeManager::Instance()->StartRoutine(UploadInTurn(extent, std::move(onCallback), last));
}

// --- Questions about goods

// Until nothing is new here. Whoever has no state there yet has nothing to lose.
engine::Routine ComeIntoStep(OnResult onCallback) {
    const Awaited<bool> isClear;
    co_await FindOut(isClear.Expect());
    bool isKnown = isClear.Get().value_or(false);
    while (isKnown && IsAsyncCaching() && (HasTableCache() || IsOfflineCaching())) {
        const Awaited<bool> answer;
        co_await Upload(HasTableCache() ? Extent::Changes : Extent::All, answer.Expect());
        isKnown = answer.Get().value_or(false);
    }
    Tell(onCallback, isKnown);
}

struct GoodsQuestion {
    engine::Function<std::optional<WebRequest>()> prepare;
    engine::Function<void(RSCallBackData&)> apply;
    WebManager::OnAnswer onAnswer;
};

// The goods change here as they have there.
WebManager::OnAnswer TakeGoods(GoodsQuestion question, std::shared_ptr<void> underWay) {
    auto takeOver = TakeOver(
        [apply = std::move(question.apply)](RSCallBackData& data) {
            const InventoryCache before = GameCache().inventoryCache;
            apply(data);
            if (!HasTableCache()) return;
            GameTableFile known = TableCache();
            AddDifference(known.inventoryCache, before, GameCache().inventoryCache);
            known.inventoryCache.purchases = GameCache().inventoryCache.purchases;
            UpdateTableCache(known);
        },
        std::move(question.onAnswer));
    return
        [underWay = std::move(underWay), takeOver = std::move(takeOver)](const RSCallBackData& data) mutable {
            constexpr int kNoAnswer = -1;
            underWay.reset();
            if (data.code != kNoAnswer && SentCache().hasAsked) SentCache().Delete();
            takeOver(data);
        };
}

engine::Routine AskInTurn(GoodsQuestion question, engine::RoutineHandle before) {
    co_await WaitForTurn(before);
    const Awaited<bool> isInStep;
    co_await ComeIntoStep(isInStep.Expect());
    if (!isInStep.Get().value_or(false)) {
        PlayerHost::Get().OnNoAnswer();
        if (question.onAnswer) question.onAnswer({});
        co_return;
    }
    std::optional<WebRequest> request = question.prepare();
    if (!request) co_return;

    // What is asked there, but noted nowhere here when the game dies, would never come.
    SentCache().hasAsked = HasTableCache();
    SentCache().Write();
    DirtyCaching();
    auto underWay = std::make_shared<int>();
    const std::weak_ptr<void> asked = Turns::Instance().question = underWay;
    CacheFiles::Get().WhenSaved([request = std::move(*request),
                                 onAnswer = TakeGoods(std::move(question), std::move(underWay))]() mutable {
        // Another state has come meanwhile, or is about to.
        if (!IsSettled() || SentCache().hasAsked != HasTableCache()) return;
        WebManager::Get().ConnectServer(std::move(request), std::move(onAnswer));
    });
    co_await engine::Until([asked] { return asked.expired(); });
}

engine::Routine FindOutInTurn(OnResult onCallback, engine::RoutineHandle before) {
    co_await WaitForTurn(before);
    co_await FindOut(std::move(onCallback));
}

}  // namespace

void AskForGoods(engine::Function<std::optional<WebRequest>()> prepare,
                 engine::Function<void(RSCallBackData&)> apply, WebManager::OnAnswer onAnswer) {
    engine::RoutineHandle& last = Turns::Instance().last;
    last = TimeManager::Instance()->StartRoutine(
        AskInTurn({std::move(prepare), std::move(apply), std::move(onAnswer)}, last));
}

bool IsAskingForGoods() {
    return !Turns::Instance().question.expired();
}

void RequestLostGoods(OnResult onCallback) {
    engine::RoutineHandle& last = Turns::Instance().last;
    last = TimeManager::Instance()->StartRoutine(FindOutInTurn(std::move(onCallback), last));
}

// --- From outside

void RequestUploadChangedCache(OnResult onCallback) {
    StartUpload(Extent::Changes, std::move(onCallback));
}

void RequestUploadAllCached(OnResult onCallback) {
    StartUpload(Extent::All, std::move(onCallback));
}

void RequestUpload(OnResult onCallback) {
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

}  // namespace game::CachingManager
