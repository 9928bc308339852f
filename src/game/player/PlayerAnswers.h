#pragma once

#include "game/services/ServiceHost.h"
#include "game/tables/TableHost.h"

namespace game {

// Answers what tables and services ask about the player, while it lives. The application derives from it and
// adds what it knows of the device.
class PlayerAnswers : public TableHost, public ServiceHost {
  public:
    PlayerAnswers();

    int GetStartStageIndex() override;
    int GetBestStageNormal() override;
    int ConvertStageNum(int stageIndex) override;
    int GetClearGachaStage() override;
    std::optional<int> GetPurchaseCount(int productId) override;
    int GetGoodsIndex(int collectGroup) override;
    bool IsGoodsGroupBegun(int collectGroup) override;
    bool IsGoodsGroupComplete(int collectGroup) override;

    bool IsLoggedIn() override;
    PlayerTimeZone GetTimeZone() override;
    void SetTimeZone(const PlayerTimeZone& zone) override;
};

}  // namespace game
