#include "gallery/StageGallery.h"

#include "engine/core/DescribeClasses.h"
#include "game/flow/IStageReady.h"
#include "game/player/AdStandIn.h"
#include "game/player/Goods.h"
#include "game/player/Stages.h"
#include "game/services/TimeManager.h"
#include "game/stage/StageWindows.h"
#include "game/tables/StageTables.h"

namespace {

const engine::DescribedClasses<StageGallery> kClass;

}  // namespace

void StageGallery::OnCreated() {
    using namespace game;
    static AdStandIn ads;
    GameTableManager::AddRows<StageScheduleTable>(
        std::vector<StageScheduleTable>{{.index = 99, .openStage = 10140, .openTime = 1'767'225'601}});
    GameTableManager::NormalMaxStageSchedualeWrapping();
    CachingManager::SetNormalMaxStage();
    CachingManager::SetFinalStage(10012);
    CachingManager::SetLastSelectStage(StageModeType::Normal, 10004);
    CachingManager::SetHeart(3, TimeManager::Instance()->GetCurrentServerTimeLong());
    CachingManager::AddItem(10, 900);
    CachingManager::AddItem(201, 3);
    CachingManager::AddItem(202, 5);
}

void StageGallery::OnClickReady() {
    if (game::IStageReady* ready = game::IStageReady::Open()) ready->SetStageEnterEvent(false, {});
}

void StageGallery::OnClickPause() {
    game::OpenStageWindow("UIStagePausePopup", {}, {});
}

void StageGallery::Continue(int count) {
    auto data = std::make_shared<game::UIMissionContinueData>();
    data->mContinueCount = count;
    game::OpenStageWindow("UIMissionContinuePopup", std::move(data), {});
}

void StageGallery::OnClickResult() {
    auto data = std::make_shared<game::UIGameReultData>();
    data->mFirstClear = true;
    data->mResult = 1;
    data->mGrade = 3;
    data->mHartCount = 1;
    data->mScore = 48250;
    data->mReceived = {{.itemId = 201, .quantity = 2},
                       {.itemId = 202, .quantity = 1},
                       {.itemId = 8, .quantity = 3},
                       {.itemId = 10, .quantity = 120}};
    game::OpenStageWindow("UIWindowGameResult", std::move(data), {});
}
