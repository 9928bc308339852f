#include "game/ui/account/UIAccountConnectPopup.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "game/flow/SceneMessages.h"
#include "game/net/AccountHost.h"
#include "game/tables/ConfigurationTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIAccountConnectPopup> kClass;

}  // namespace

void UIAccountConnectPopup::SetInfo(Info data) {
    UIBasePopup::SetInfo(std::move(data));
    const auto& settings = GameTableManager::ContentsConf();
    const bool hasReward = settings->accountLinkReward.size() > 1;
    Show(mReward, hasReward);
    if (hasReward) mReward->SetInfo(settings->accountLinkReward[0], settings->accountLinkReward[1]);
}

void UIAccountConnectPopup::OnConnectClick() {
    AccountHost::Get().OnDisconnect(false, [](bool) {
        GameAccountManager::Instance().mIsEventAccountConnect = true;
        ChangeSceneMsg message;
        message.sceneType = GameSceneType::LoginScene;
        MessageExtention::Send(message);
    });
}

}  // namespace game
