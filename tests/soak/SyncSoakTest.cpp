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
#include "game/net/records/MailPackets.h"
#include "game/net/records/ResponseError.h"
#include "game/net/records/Voucher.h"
#include "game/online/AccountClient.h"
#include "game/online/WebClient.h"
#include "game/player/CacheFiles.h"
#include "game/player/CachingManager.h"
#include "game/player/Collection.h"
#include "game/player/Goods.h"
#include "game/player/PlayerAnswers.h"
#include "game/player/Stages.h"
#include "game/player/requests/MailRequests.h"
#include "game/player/requests/Sync.h"
#include "game/services/SystemManager.h"
#include "game/services/TimeManager.h"
#include "game/tables/ItemTables.h"
#include "server/GameServer.h"
#include "soak/Soak.h"

namespace game {
namespace {

constexpr int kCandy = 950'001, kGift = 404;  // what letters bring
constexpr std::int64_t kPrice = 30;
constexpr const char* kPhrase = "fig&wick9";

// What a player has beside gifts. The parts travel in different sections, so that a mixture of two states
// shows.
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

    std::int64_t now = 1'790'000'000'000;             // milliseconds
    int losses = 0;                                   // in a hundred
    bool renewsStamps = false;                        // some servers have a new one after every change
    std::int64_t deed = 0;                            // the last one that the server knows of
    std::string uid;                                  // of the account
    std::int64_t user = 0;                            // its key; others in town are nobody's business here
    bool isLinked = false;                            // Ann's services vouch for her
    const void *caller = nullptr, *holder = nullptr;  // the phone that speaks, and the one in step
    std::map<std::int64_t, int> letters;              // all that ever came, and the gifts in each

  private:
    std::string Serve(std::string_view path, const std::string& packet);
    bool IsHis(std::string_view path, const std::string& packet, const std::string& answer);
    void NoteUpload(std::string_view path, const std::string& packet);
    void NoteLetters(std::string_view path, const std::string& answer);

    Chronicle& mChronicle;
    const std::unique_ptr<server::GameServer> mServer =
        server::GameServer::Open({.clock = [this] { return now; }, .phrase = kPhrase});
    std::int64_t mChanges = 0;
};

engine::HttpAnswer Town::Answer(const engine::HttpRequest& request, engine::Random& chance) {
    const std::size_t begin = request.url.find("/v1/") + 4;
    const std::string path = request.url.substr(begin, request.url.find('?') - begin);
    if (chance.Range(0, 100) < losses) return {};
    std::string answer = Serve(path, request.body);
    if (chance.Range(0, 100) < losses) return {};
    return {.status = 200, .body = std::move(answer)};
}

std::string Town::Serve(std::string_view path, const std::string& packet) {
    std::string answer = mServer->Answer(path, packet);
    RSPacketBase head;
    EXPECT_EQ(engine::ReadMessagePack(answer, head).text, "");
    if (head.code != ResponseError::NONE || !IsHis(path, packet, answer)) return answer;
    if (path.starts_with("api/table/set")) NoteUpload(path, packet);
    if (path.starts_with("api/mail/")) NoteLetters(path, answer);
    if (path == WebAPI::ACCOUNT_LOGIN && holder != caller) holder = nullptr;
    if (!renewsStamps) return answer;
    head.syncId = std::to_string(head.Stamp() * 1000 + mChanges);
    return WritePacket(head, BodyOf(answer));
}

bool Town::IsHis(std::string_view path, const std::string& packet, const std::string& answer) {
    std::int64_t speaker = 0;
    if (path == WebAPI::ACCOUNT_LOGIN) {
        RSLoginPacketBody login;
        EXPECT_EQ(engine::ReadMessagePack(BodyOf(answer), login).text, "");
        speaker = login.userKey;
        if (user == 0) user = speaker;
    } else {
        PacketBase head;
        EXPECT_EQ(engine::ReadMessagePack(packet, head).text, "");
        speaker = head.userKey;
    }
    return speaker == user;
}

void Town::NoteUpload(std::string_view path, const std::string& packet) {
    ++mChanges;
    holder = caller;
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
    const std::string all = mServer->Answer(WebAPI::GAME_CACHE_DOWN_ALL, WritePacket(head, "\x80"));
    EXPECT_EQ(engine::ReadMessagePack(BodyOf(all), state).text, "");
    EXPECT_EQ(state.heart.offExp, deed);
    EXPECT_TRUE(mChronicle.Agrees(deed, OwnedThere(state))) << "the server has a mixture";
}

void Town::NoteLetters(std::string_view path, const std::string& answer) {
    mChanges += path == WebAPI::MAIL_OPEN;
    RSMailListPacketBody box;
    EXPECT_EQ(engine::ReadMessagePack(BodyOf(answer), box).text, "");
    for (const Mail& mail : box.mails) letters[mail.id] = mail.itemId == kGift ? mail.quantity : 0;
}

struct Phone {
    std::map<std::string, std::string> files;
    bool isMember = false;   // of the account
    std::int64_t saved = 0;  // the last deed that has reached the disk
};

// The phone's disk while it is in use.
struct Disk {
    explicit Disk(Phone& itsPhone) : phone(itsPhone) {
        for (const auto& [path, content] : phone.files) files.Replace(path, content);
    }
    ~Disk() {
        phone.files.clear();
        const std::string& saves = files.GetFolders().persistent;
        for (const std::string& folder :
             {saves, files.GetFolders().application, saves + "/local/" + SystemManager::DeviceID}) {
            for (const std::string& name : files.List(folder)) {
                phone.files[folder + "/" + name] = files.Load(folder + "/" + name).value_or("");
            }
        }
    }
    Phone& phone;
    engine::MemoryFiles files;
};

// The game on a phone, from its start until it ends or is killed.
class Life {
  public:
    Life(Phone& phone, Town& town, Chronicle& chronicle, engine::Random& chance)
        : mPhone(phone), mTown(town), mChronicle(chronicle), mChance(chance) {
        runtime.clock.SetUtcMilliseconds(mTown.now);
        runtime.application.version = std::string(kAppVersion);
        http.answer = [this](const engine::HttpRequest& request) { return mTown.Answer(request, mChance); };
        web.SetDomain("https://town.example");
        mTown.caller = &phone;
        const ItemTable candy{.index = kCandy, .baseId = kCandy};
        const ItemTable gift{.index = kGift, .baseId = kGift};
        GameTableManager::AddRows<ItemTable>({&candy, 1});
        GameTableManager::AddRows<ItemTable>({&gift, 1});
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
            mTown.now = std::max(mTown.now + 1, runtime.clock.UtcMilliseconds());
            Check();
            if (CacheFiles::Get().IsSaved()) mPhone.saved = LastDeed();
        }
    }
    void Do();
    void OpenLetter();
    void CheckLetters();
    bool SignIn();
    void Link();
    void Join();
    bool IsVouchedFor() const { return !AccountHost::Get().CurrentAuthUser().IsDevice(); }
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
    template <class Answer, class Question>
    std::optional<Answer> Ask(Question question);

    Phone& mPhone;
    Town& mTown;
    Chronicle& mChronicle;
    engine::Random& mChance;
    std::shared_ptr<std::binary_semaphore> mDisk;

  public:
    Disk disk{mPhone};
    engine::Settings settings{disk.files};
    engine::Runtime runtime;
    engine::ScriptedHttp http{runtime};
    PlayerAnswers answers;
    WebClient web{runtime};
    TimeManager& time = *TimeManager::Instance();
};

void Life::OpenLetter() {
    RequestMailList([](const RSCallBackData&) {
        const std::vector<Mail>& mails = CachingManager::GameCache().mailCache.mails;
        const auto letter = std::ranges::find(mails, kGift, &Mail::itemId);
        if (letter != mails.end()) RequestMailOpen({*letter}, {});
    });
}

// Wherever they were opened, and whichever answer got lost: all gifts are here, or still in their
// letters.
void Life::CheckLetters() {
    RequestMailList([](const RSCallBackData& list) { EXPECT_TRUE(list.success); });
    Run(100);
    std::int64_t sent = 0, found = CachingManager::GetItemCount(kGift);
    for (const auto& [id, gifts] : mTown.letters) sent += gifts;
    for (const Mail& mail : CachingManager::GameCache().mailCache.mails) {
        if (mail.itemId == kGift) found += mail.quantity;
    }
    EXPECT_EQ(found, sent) << "what letters bring is lost, or came twice";
}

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

// What was done here goes on if no other phone has signed in since. If one has, it may have done nothing;
// else what it did counts.
bool Life::SignIn() {
    const std::int64_t here = LastDeed(), there = mTown.deed;
    const bool goesOn = mTown.uid.empty() || (mPhone.isMember && mTown.holder == &mPhone);
    const bool mayGoOn = goesOn || (mPhone.isMember && mChronicle.Holds(here, there));
    std::optional<AuthErrorCode> code;
    AccountHost::Get().OnAccountLogin([&code](AuthErrorCode answer) { code = answer; });
    for (int frame = 0; !code && frame < 20'000; ++frame) {
        if (mChance.Range(0, 50) == 0) Do();
        Run(1);
    }
    EXPECT_TRUE(code) << "nobody says how the sign-in has ended";
    if (code != AuthErrorCode::SUCCESS) return false;
    EXPECT_TRUE((mayGoOn && mChronicle.Holds(LastDeed(), here)) ||
                (!goesOn && mChronicle.Holds(LastDeed(), there)))
        << "here " << here << ", there " << there << ", now " << LastDeed();
    mTown.holder = &mPhone;
    mPhone.isMember = true;
    mTown.uid = GameAccountManager::Instance().LoginResponseData()->GetBody<RSLoginPacketBody>()->uid;
    return true;
}

template <class Answer, class Question>
std::optional<Answer> Life::Ask(Question question) {
    std::optional<Answer> result;
    question([&result](Answer answer) { result = answer; });
    for (int frame = 0; !result && frame < 20'000; ++frame) Run(1);
    EXPECT_TRUE(result) << "nobody says how it has ended";
    return result;
}

AuthUserInfo Ann() {
    return {LoginType::Facebook, "ann",
            WriteVoucher(kPhrase, static_cast<std::int16_t>(LoginType::Facebook), "ann")};
}

void Life::Link() {
    const auto code = Ask<AuthErrorCode>(
        [](auto onCode) { AccountHost::Get().RequestAccountLink(Ann(), std::move(onCode)); });
    mTown.isLinked |= code == AuthErrorCode::SUCCESS;
}

// Ann's other phone has a town of its own by then. It changes all of it, or nothing.
void Life::Join() {
    const auto code =
        Ask<AuthErrorCode>([](auto onCode) { AccountHost::Get().OnAccountLogin(std::move(onCode)); });
    if (code != AuthErrorCode::SUCCESS) return;
    Run(60);  // she reads what she is asked
    const std::int64_t here = LastDeed(), there = mTown.deed;
    const auto isThere = Ask<bool>(
        [](auto onResult) { AccountHost::Get().RequestAccountLoginWithLink(Ann(), std::move(onResult)); });
    EXPECT_EQ(LastDeed(), isThere == true ? there : here);
    EXPECT_EQ(IsVouchedFor(), isThere == true);
    if (isThere != true) return;
    mTown.holder = &mPhone;
    mPhone.isMember = true;
}

void PlayHistory(std::uint64_t seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    engine::SetLogListener([](engine::LogLevel, std::string_view) {});
    engine::Random chance(seed);
    Chronicle chronicle;
    Town town(chronicle);
    town.renewsStamps = chance.Range(0, 3) == 0;
    Phone phones[2];
    const bool isLinking = seed % 2 == 1;  // else the second phone is a copy of the first
    const auto live = [&](Phone& phone, bool isCalm) {
        if (!isLinking && !town.uid.empty() && phone.files.empty()) {  // his other phone finds the account
            Disk disk(phone);
            engine::Settings settings(disk.files);
            settings.SetInt("PREFS_STRING_AUTH_TYPE", 1);
            settings.SetString("PREFS_STRING_AUTH_USER_ID", town.uid);
        }
        town.now += chance.Range(0, 100'000'000);
        town.losses = isCalm ? 0 : chance.Range(0, 3) * 20;
        Life life(phone, town, chronicle, chance);
        for (int deeds = chance.Range(1, 4); deeds > 0; --deeds) life.Do();
        life.Run(chance.Range(0, 3));
        const bool isGuest = isLinking && &phone == &phones[1] && !life.IsVouchedFor();
        // Killed while it changed: the new account's state hasn't come.
        if (isLinking && CachingManager::GameCache().userKey != town.user) phone.isMember = false;
        if (isCalm || chance.Range(0, 3) > 0) {
            if (isGuest) {
                life.Join();
            } else if (life.SignIn() && isLinking && !town.isLinked) {
                life.Link();
            }
        }
        const bool isSlow = !isCalm && chance.Range(0, 4) == 0;
        for (int turn = isCalm ? 1 : chance.Range(0, 5); turn > 0; --turn) {
            if (isSlow && turn == 1) life.StopDisk();
            life.Do();
            if (!town.renewsStamps && town.deed != 0 && chance.Range(0, 2) == 0) life.OpenLetter();
            if (isCalm || chance.Range(0, 2) == 0) life.Upload();
            life.Run(isCalm ? 600 : chance.Range(0, 100));
        }
        if (isCalm) {
            EXPECT_TRUE(life.IsSignedIn());
            EXPECT_EQ(town.deed, LastDeed()) << "the server hasn't got all";
            life.CheckLetters();
        } else if (isSlow || chance.Range(0, 2) == 0) {  // killed, perhaps while it writes
            life.disk.files.FailWith({engine::FileStatus::kFailed, "killed"},
                                     isSlow ? 0 : chance.Range(0, 8));
        }
    };
    for (int day = chance.Range(3, 12); day > 0 && !testing::Test::HasFailure(); --day) {
        const bool hasOther = isLinking ? town.isLinked : !town.uid.empty();
        live(phones[hasOther && chance.Range(0, 4) == 0], false);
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
    Soak(200, &PlayHistory);
}

}  // namespace
}  // namespace game
