#include "gallery/GalleryPlayer.h"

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
}
