#include <gtest/gtest.h>

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <semaphore>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/platform/FileWorker.h"
#include "engine/platform/MemoryFiles.h"
#include "engine/platform/ScriptedHttp.h"
#include "engine/platform/Settings.h"
#include "game/net/records/AppVersion.h"
#include "game/net/records/CachePackets.h"
#include "game/net/records/ResponseError.h"
#include "game/online/AccountClient.h"
#include "game/online/WebClient.h"
#include "game/player/CacheFiles.h"
#include "game/player/CachingManager.h"
#include "game/player/Collection.h"
#include "game/player/Goods.h"
#include "game/player/PlayerAnswers.h"
#include "game/player/Stages.h"
#include "game/player/requests/Sync.h"
#include "game/services/SystemManager.h"
#include "game/services/TimeManager.h"
#include "game/tables/ItemTables.h"
#include "server/GameServer.h"
#include "soak/Soak.h"

namespace game {
namespace {

constexpr int kCandy = 950'001;
constexpr std::int64_t kPrice = 30;

// What a player has. The parts travel in different sections, so that a mixture of two states shows.
struct Belongings {
    std::int64_t gold = 0, candies = 0;
    int pieces = 0, stage = 0;
    std::size_t rewards = 0;
    bool operator==(const Belongings&) const = default;
};

// All that was ever done, on whatever phone: each deed has a number, which travels with the state, and
// follows another one. So every state, wherever it lies, says what must be in it.
class Chronicle {
  public:
    std::int64_t Add(std::int64_t before, const Belongings& after) {
        mDeeds.push_back({before, after});
        return static_cast<std::int64_t>(mDeeds.size());
    }
    bool Agrees(std::int64_t deed, const Belongings& owned) const {
        return deed == 0 || mDeeds.at(static_cast<std::size_t>(deed) - 1).after == owned;
    }
    // Whether somebody who has come to `present` has done `past`, too.
    bool Holds(std::int64_t present, std::int64_t past) const {
        while (present > past) present = mDeeds[static_cast<std::size_t>(present) - 1].before;
        return present == past;
    }

  private:
    struct Deed {
        std::int64_t before;
        Belongings after;
    };
    std::vector<Deed> mDeeds;
};

Belongings OwnedHere() {
    const InventoryCache& inventory = CachingManager::GameCache().inventoryCache;
    return {inventory.gold.gold, inventory.items.Get(kCandy).quantity, inventory.pice.star,
            CachingManager::GameCache().stageCache.final, inventory.collectRewarded.size()};
}

Belongings OwnedThere(const RSCacheDownloadAllPacket& state) {
    Belongings owned{.gold = state.gold.gold, .pieces = state.star.star, .stage = state.star.finalStage};
    if (state.item.items) {
        for (const ItemApiData& item : *state.item.items) {
            if (item.itemId == kCandy) owned.candies = item.quantity;
        }
    }
    if (state.collect.rewarded) owned.rewards = state.collect.rewarded->size();
    return owned;
}

std::int64_t& LastDeed() {
    return CachingManager::GameCache().inventoryCache.heart.offExp;
}

// The real server, and the net before it, which loses questions and answers.
class Town {
  public:
    explicit Town(Chronicle& chronicle) : mChronicle(chronicle) {}

    engine::HttpAnswer Answer(const engine::HttpRequest& request, engine::Random& chance);

    static std::int64_t now;    // milliseconds
    int losses = 0;             // in a hundred
    bool renewsStamps = false;  // some servers have a new one after every change
    std::int64_t deed = 0;      // the last one that the server knows of
    std::string uid;            // of the account

  private:
    static server::GameServer& Server() {
        static const auto server = server::GameServer::Open({.clock = [] { return now; }});
        return *server;
    }
    std::string Serve(std::string_view path, const std::string& packet);
    void NoteUpload(std::string_view path, const std::string& packet);

    Chronicle& mChronicle;
    std::int64_t mChanges = 0;
};
std::int64_t Town::now = 1'790'000'000'000;

engine::HttpAnswer Town::Answer(const engine::HttpRequest& request, engine::Random& chance) {
    const std::size_t begin = request.url.find("/v1/") + 4;
    const std::string path = request.url.substr(begin, request.url.find('?') - begin);
    if (chance.Range(0, 100) < losses) return {};
    std::string answer = Serve(path, request.body);
    if (chance.Range(0, 100) < losses) return {};
    return {.status = 200, .body = std::move(answer)};
}

std::string Town::Serve(std::string_view path, const std::string& packet) {
    std::string answer = Server().Answer(path, packet);
    RSPacketBase head;
    EXPECT_EQ(engine::ReadMessagePack(answer, head).text, "");
    if (head.code != ResponseError::NONE) return answer;
    if (path.starts_with("api/table/set")) NoteUpload(path, packet);
    if (!renewsStamps) return answer;
    head.syncId = std::to_string(head.Stamp() * 1000 + mChanges);
    return WritePacket(head, BodyOf(answer));
}

void Town::NoteUpload(std::string_view path, const std::string& packet) {
    ++mChanges;
    std::optional<HeartTabData> heart;
    if (path == WebAPI::GAME_CACHE_UPLOAD_ALL) {
        RQCacheUploadAllPacket all;
        EXPECT_EQ(engine::ReadMessagePack(BodyOf(packet), all).text, "");
        heart = all.heart;
    } else {
        RQCacheChangeUploadPacket changes;
        EXPECT_EQ(engine::ReadMessagePack(BodyOf(packet), changes).text, "");
        heart = changes.heart;
    }
    if (heart) deed = heart->offExp;

    PacketBase head;
    EXPECT_EQ(engine::ReadMessagePack(packet, head).text, "");
    RSCacheDownloadAllPacket state;
    const std::string all = Server().Answer(WebAPI::GAME_CACHE_DOWN_ALL, WritePacket(head, "\x80"));
    EXPECT_EQ(engine::ReadMessagePack(BodyOf(all), state).text, "");
    EXPECT_EQ(state.heart.offExp, deed);
    EXPECT_TRUE(mChronicle.Agrees(deed, OwnedThere(state))) << "the server has a mixture";
}

struct Phone {
    engine::MemoryFiles disk;
    bool isMember = false;   // of the account
    std::int64_t saved = 0;  // the last deed that has reached the disk
};

// The game on a phone, from its start until it ends or is killed.
class Life {
  public:
    Life(Phone& phone, Town& town, Chronicle& chronicle, engine::Random& chance)
        : mPhone(phone), mTown(town), mChronicle(chronicle), mChance(chance) {
        runtime.clock.SetUtcMilliseconds(Town::now);
        runtime.application.version = std::string(kAppVersion);
        http.answer = [this](const engine::HttpRequest& request) { return mTown.Answer(request, mChance); };
        web.SetDomain("https://town.example");
        const ItemTable candy{.index = kCandy, .baseId = kCandy};
        GameTableManager::AddRows<ItemTable>({&candy, 1});
        SystemManager::FindDeviceID();
        CachingManager::Initialize();
        AccountClient::Instance()->Initialize();
        time.StartTime();
        EXPECT_TRUE(mChronicle.Holds(LastDeed(), phone.saved)) << "a deed that was saved is gone";
        Check();
    }

    ~Life() {
        if (mDisk) mDisk->release();
    }

    void Run(int frames) {
        for (; frames > 0; --frames) {
            runtime.RunFrame();
            if (!mDisk) engine::FileWorker::Get().Finish();
            Town::now = std::max(Town::now + 1, runtime.clock.UtcMilliseconds());
            Check();
            if (CacheFiles::Get().IsSaved()) mPhone.saved = LastDeed();
        }
    }
    void Do();
    bool SignIn();
    void Upload() { time.StartRoutine(CachingManager::RequestWriteCacheWithUpload()); }
    // From now on nothing reaches the disk any more, until the game is killed.
    void StopDisk() {
        mDisk = std::make_shared<std::binary_semaphore>(0);
        engine::FileWorker::Get().Run(
            [disk = mDisk] {
                disk->acquire();
                return engine::FileStatus();
            },
            [](const engine::FileStatus&) {});
    }
    bool IsSignedIn() const { return GameAccountManager::Instance().IsLoggedIn(); }
    void Check() { EXPECT_TRUE(mChronicle.Agrees(LastDeed(), OwnedHere())) << "the phone has a mixture"; }

  private:
    Phone& mPhone;
    Town& mTown;
    Chronicle& mChronicle;
    engine::Random& mChance;
    std::shared_ptr<std::binary_semaphore> mDisk;

  public:
    engine::Settings settings{mPhone.disk};
    engine::Runtime runtime;
    engine::ScriptedHttp http{runtime};
    PlayerAnswers answers;
    WebClient web{runtime};
    TimeManager& time = *TimeManager::Instance();
};

void Life::Do() {
    const Belongings owned = OwnedHere();
    const std::int64_t before = LastDeed();
    switch (owned.stage == 0 ? 0 : mChance.Range(0, 6)) {
        case 0: CachingManager::SetFinalStage(std::max(owned.stage, 10'000) + 1); break;
        case 1: CachingManager::AddGoodsPieceCount(3); break;
        case 2: CachingManager::AddGoodsGroupRewarded(static_cast<int>(owned.rewards) + 1); break;
        case 3:
            if (owned.candies > 0) CachingManager::AddItem(kCandy, -1);
            break;
        case 4:
            if (owned.gold < kPrice) break;
            CachingManager::AddGoldCount(-kPrice, false);
            CachingManager::AddItem(kCandy, 1);
            break;
        default: CachingManager::AddGoldCount(kPrice, false); break;
    }
    LastDeed() = mChronicle.Add(before, OwnedHere());
    CachingManager::DirtyCaching();
}

// What nobody else has changed since stays as it is here; else what is there counts.
bool Life::SignIn() {
    const std::int64_t here = LastDeed(), there = mTown.deed;
    const bool isNew = mTown.uid.empty();
    std::optional<AuthErrorCode> code;
    AccountHost::Get().OnAccountLogin([&code](AuthErrorCode answer) { code = answer; });
    for (int frame = 0; !code && frame < 20'000; ++frame) {
        if (mChance.Range(0, 50) == 0) Do();
        Run(1);
    }
    EXPECT_TRUE(code) << "nobody says how the sign-in has ended";
    if (code != AuthErrorCode::SUCCESS) return false;
    const bool goesOn = (mPhone.isMember || isNew) && mChronicle.Holds(here, there);
    EXPECT_TRUE(mChronicle.Holds(LastDeed(), goesOn ? here : there))
        << (goesOn ? "what was done here is lost" : "what was done elsewhere is lost") << ": here " << here
        << ", there " << there << ", now " << LastDeed();
    mPhone.isMember = true;
    mTown.uid = GameAccountManager::Instance().LoginResponseData()->GetBody<RSLoginPacketBody>()->uid;
    return true;
}

void PlayHistory(std::uint64_t seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    engine::SetLogListener([](engine::LogLevel, std::string_view) {});
    engine::Random chance(seed);
    Chronicle chronicle;
    Town town(chronicle);
    town.renewsStamps = chance.Range(0, 3) == 0;
    Phone phones[2];
    const auto live = [&](Phone& phone, bool isCalm) {
        if (!town.uid.empty() && !phone.isMember) {  // his other phone finds the account
            engine::Settings settings(phone.disk);
            settings.SetInt("PREFS_STRING_AUTH_TYPE", 1);
            settings.SetString("PREFS_STRING_AUTH_USER_ID", town.uid);
        }
        Town::now += chance.Range(0, 100'000'000);
        town.losses = isCalm ? 0 : chance.Range(0, 3) * 20;
        Life life(phone, town, chronicle, chance);
        for (int deeds = chance.Range(1, 4); deeds > 0; --deeds) life.Do();
        life.Run(chance.Range(0, 3));
        if (isCalm || chance.Range(0, 3) > 0) life.SignIn();
        const bool isSlow = !isCalm && chance.Range(0, 4) == 0;
        for (int turn = isCalm ? 1 : chance.Range(0, 5); turn > 0; --turn) {
            if (isSlow && turn == 1) life.StopDisk();
            life.Do();
            if (isCalm || chance.Range(0, 2) == 0) life.Upload();
            life.Run(isCalm ? 600 : chance.Range(0, 100));
        }
        if (isCalm) {
            EXPECT_TRUE(life.IsSignedIn());
            EXPECT_EQ(town.deed, LastDeed()) << "the server hasn't got all";
        } else if (isSlow || chance.Range(0, 2) == 0) {  // killed, perhaps while it writes
            phone.disk.FailWith({engine::FileStatus::kFailed, "killed"}, isSlow ? 0 : chance.Range(0, 8));
        }
    };
    for (int day = chance.Range(3, 12); day > 0 && !testing::Test::HasFailure(); --day) {
        live(phones[!town.uid.empty() && chance.Range(0, 4) == 0], false);
        for (Phone& phone : phones) phone.disk.FailWith({});
    }
    for (Phone& phone : phones) {
        if (!testing::Test::HasFailure()) live(phone, true);
    }
    SystemManager::DeviceID.clear();
    engine::SetLogListener(nullptr);
}

// Playing, sending, losing the connection before or after the server has heard, being killed, and a second
// phone: nothing earned is lost, nothing comes twice.
TEST(SoakTest, TheServerAndTwoPhonesAgree) {
    Soak(100, &PlayHistory);
}

}  // namespace
}  // namespace game
