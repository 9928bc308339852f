#include "gallery/Menu.h"

#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/Files.h"
#include "engine/platform/Input.h"
#include "gallery/LongList.h"
#include "game/flow/UIEvent.h"
#include "game/net/GameAccountManager.h"
#include "game/net/GameConfiguration.h"
#include "game/net/WebStandIn.h"
#include "game/player/Profile.h"
#include "game/windows/UIIndicator.h"
#include "game/windows/UIManager.h"
#include "game/windows/UIUtils.h"
#include "game/windows/common/UICommonPopup.h"
#include "game/windows/common/UINetworkErrorPopup.h"
#include "game/windows/common/UIRatingDialogs.h"
#include "game/windows/common/UIWindowDialogCommon.h"
#include "game/windows/common/UIWindowDialogUpdate.h"
#include "game/windows/common/UIWindowLoading.h"
#include "game/windows/common/UIWindowSceneLoading.h"
#include "game/windows/common/UIWindowToast.h"
#include "game/windows/console/LobbySceneConsole.h"

namespace {

const engine::DescribedClasses<Menu, SettingsDemo, LongList> kClasses;

void AskForName() {
    game::UIWindowDialogCommon::Open(game::DialogButtonOptionType::EdgeAndButtonTwo, "Take the name Biscuit?",
                                     "Your friends will see it at once.", {});
}

}  // namespace

void Menu::OnUpdate() {
    if (engine::Input::Get().IsKeyPressed(engine::Key::Back)) game::UIEvent::Invoke<game::EventEscape>();
}

void Menu::OnClickShow(engine::SceneObject* button) {
    const std::string& name = button->Name();
    const std::optional<std::string> text = engine::Files::Get().Load(FIGWICK_GALLERY "/" + name + ".prefab");
    if (text) engine::Template::Compile(*text, name)->Create(Object().Parent()).SetActive(true);
}

void Menu::OnClickDialog() {
    game::UIWindowDialogCommon::SystemMessageOpen(game::DialogButtonOptionType::EdgeAndButtonTwo, 100000089,
                                                  {});
}

void Menu::OnClickQuestion() {
    AskForName();
}

void SettingsDemo::OnClickChange() {
    AskForName();
}

void Menu::OnClickToast() {
    game::UIWindowToast::Open("Heart sent to Bamboo", 2);
}

void Menu::OnClickError() {
    game::UINetworkErrorPopup::Open(100000099, 100000094, 100000079, {}, 7);
}

void Menu::OnClickCommon() {
    game::UICommonPopup::Open(100000099, 100001005, {}, {100000079, 100000078});
}

void Menu::OnClickWait() {
    game::UIIndicator::Instance()->StartIndicator(true, 3);
}

void Menu::OnClickTwoButtons() {
    game::UICommonPopupTwoButton::Open(100000168, 100000169, 100000171, 100000170, {});
}

void Menu::OnClickTip() {
    game::UIWindowSceneLoading::Show();
    game::UIUtils::DelayUnScaledTime(3, [] { game::UIWindowSceneLoading::End({}); });
}

void Menu::OnClickLoading() {
    game::UIWindowLoading::Show();
    game::UIUtils::DelayUnScaledTime(3, [] { game::UIWindowLoading::End(); });
}

void Menu::OnClickPatch() {
    OnClickLoading();
    game::UIWindowLoading::SetProgressGroupShow();
    game::UIWindowLoading::SetIsDownloading(true);
    game::UIWindowLoading::SetDownloadProgress(14, 32, 0.4f);
}

void Menu::OnClickUpdate() {
    auto data = std::make_shared<game::UIWindowDialogUpdateData>();
    data->mButtonOption = game::DialogButtonOptionType::ButtonOne;
    data->mDescriptionTarget = 100000090;
    data->mMbSize = 12.345f;
    data->mVersion = "1.4.2";
    game::UIManager::Instance().OpenModalWindow<game::UIWindowDialogUpdate>(std::move(data));
}

void Menu::OnClickRating() {
    static const game::WebStandIn server;
    game::GameAccountManager::Instance().SetAccount(7, false, "FW-20471");
    game::CachingManager::SetUserName("Biscuit");
    game::GameConfiguration::Instance().mAppReview = false;
    game::UIUtils::OpenAppraise();
}

void Menu::OnClickConsole() {
    game::LobbySceneConsole::RegisterCommands();
}

void LongList::OnFirstFrame() {
    UIBasePopup::OnFirstFrame();
    mList->OnUpdateItem = [](int index, engine::SceneObject& row) {
        row.FindChild("name")->GetComponent<engine::Label>()->text = "Friend " + std::to_string(index + 1);
    };
    mList->Init(0, 0, 1000, false);
}
