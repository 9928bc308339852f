#include "gallery/GalleryPlayer.h"

#include <string>
#include <vector>

#include "game/flow/MessageHandlers.h"
#include "game/net/GameAccountManager.h"
#include "game/player/PlayerAnswers.h"
#include "game/player/Profile.h"
#include "game/player/Stages.h"
#include "game/services/TimeManager.h"
#include "game/tables/StageTables.h"

using namespace game;

namespace {

struct Messages : MessageHost {
    Messages() { Set(this); }
    bool SendMessage(const IMessage& message) override { return MessageHandlers::Dispatch(message); }
};

// The league in the middle of its week.
void LetClimb() {
    CachingManager::ChallengeInfoExpireRefrsh();
    CachingManager::AddTrophyCount(402);
    RSChallengeInfoBody league{.rank = 2, .season = CachingManager::GetChallengeEndTime()};
    const std::vector<std::string> names{"Sunny", "Biscuit", "Maple", "Bamboo", "Puddle", "Clover", "Pepper"};
    for (int i = 0; i < 20; ++i) {
        league.top100.push_back({.rank = i + 1,
                                 .trophy = 418 - 16 * i,
                                 .avatar = 601 + i % 8,
                                 .name = names[static_cast<std::size_t>(i) % names.size()]});
    }
    CachingManager::SetChallengeInfo(league);
}

}  // namespace

void LetPlay(int stages) {
    static Messages messages;
    static PlayerAnswers answers;
    TimeManager& time = *TimeManager::Instance();
    time.StartTime();
    time.SetRealServerTime(time.GetCurrentServerTimeLong());
    GameAccountManager::Instance().SetAccount(1);
    GameTableManager::AddRows<StageScheduleTable>(
        std::vector<StageScheduleTable>{{.index = 99, .openStage = 10140, .openTime = 1'767'225'601}});
    GameTableManager::NormalMaxStageSchedualeWrapping();
    CachingManager::SetNormalMaxStage();
    CachingManager::SetFinalStage(10000 + stages);
    CachingManager::SetStandByAvatar(601);
    LetClimb();
}
