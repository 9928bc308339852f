#pragma once

#include <string_view>

#include "engine/core/Enum.h"
#include "game/foundation/Host.h"

namespace game {

// The reported events. The settings list these names, each with the token by which the service knows it.
ENUM(AttributionEventToken, None, CL_AppLunch, CL_GameLogin, CL_Stage1Clear, CL_Stage2Clear, CL_Stage3Clear,
     CL_Stage4Clear, CL_Stage5Clear, CL_Stage6Clear, CL_Stage7Clear, CL_Stage8Clear, CL_Stage9Clear,
     CL_Stage10Clear, CL_Stage15Clear, CL_Stage20Clear, CL_Stage30Clear, CL_Stage50Clear, CL_Stage80Clear,
     CL_Stage100Clear, CL_Stage150Clear, CL_Stage200Clear, CL_Stage250Clear, CL_Stage300Clear,
     CL_Stage400Clear, CL_Stage500Clear, CL_FirstPurchase, CL_Purchase, CL_Ad_Total_imp, CL_Ad_Daily_users,
     CL_Ad_Continue_imp, CL_Ad_Continue_Users, CL_Ad_FreeGold_imp, CL_Ad_FreeGold_Users, Ad_BuyGold,
     Ad_BuyHeart, Ad_DailyQuest, Ad_GameBomb, Ad_GameScore, Ad_GameGold, Ad_SoulPiece, Ad_Event)

// Tells those who advertise the game what became of the players they sent. Without a service behind it nobody
// is told.
class AttributionManager : public Host<AttributionManager> {
  public:
    virtual ~AttributionManager() = default;

    virtual void Initialize() {}
    virtual void CustomEventSend(AttributionEventToken /*token*/) {}
    virtual void CutomEventSend(double /*price*/, std::string_view /*currency*/) {}  // reports a purchase
    virtual void TrackEvent() {}  // reports the event of the setting `eventToken`
    virtual void CustomStageEndEvent(int /*stageNum*/) {}  // reports the first clear of some stages
    virtual void OnPushToken(std::string_view /*token*/) {}
    virtual void SetOfflineMode(bool /*enabled*/) {}
};

}  // namespace game
