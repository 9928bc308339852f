#include "game/online/OnlineGame.h"
#include "game/player/CachingManager.h"
#include "game/player/Goods.h"
#include "game/player/Profile.h"
#include "game/player/requests/Sync.h"
#include "game/tables/ConfigurationTables.h"
#include "game/tables/ItemTables.h"
#include "game/tables/TextTables.h"
#include "game/ui/friends/UINicknamePopup.h"
#include "game/windows/common/UINetworkErrorPopup.h"
#include "game/windows/common/UIWindowDialogCommon.h"
#include "game/windows/common/UIWindowToast.h"

namespace game {
namespace {

struct Nickname : OnlineGame {
    Nickname() {
        TimeManager::Instance()->StartTime();
        SignIn();
        Open();
    }
    void Open() {
        popup = manager.OpenModalWindow<UINicknamePopup>();
        Wait();
    }
    void TakeName(const std::string& name) {
        popup->mInput->SetValue(name);
        popup->OnConfirm();
        popup->OnConfirm();
        popup->OnConfirm();  // a third tap changes nothing
        Wait();
    }
    std::string Said() const {
        const auto* toast = manager.FindUIWindow<UIWindowToast>(true);
        return toast ? toast->mLabelToastMessage->text : "";
    }
    bool IsConfirming() const { return popup->mNickNameCheckState[1]->IsActiveSelf(); }

    UINicknamePopup* popup = nullptr;
};

TEST_F(Nickname, IsCheckedBeforeAnybodyIsAsked) {
    popup->OnConfirm();
    EXPECT_EQ(Said(), "Please enter a name.");
    popup->mInput->SetValue("   ");
    popup->OnConfirm();
    EXPECT_FALSE(IsConfirming());
    popup->mInput->SetValue("Pepper");
    popup->mInput->SetValue("Pepper\U0001F600");
    EXPECT_EQ(popup->mInput->value, "Pepper");

    const std::string forbidden = GameTableManager::RowsOf<FilterTable>().begin()->value->text;
    popup->mInput->SetValue(forbidden);
    popup->OnConfirm();
    EXPECT_EQ(Said(), "This word is not allowed.(" + forbidden + ")");
    EXPECT_FALSE(IsConfirming());

    popup->mInput->SetValue("Pepper");
    popup->OnConfirm();
    EXPECT_TRUE(IsConfirming());
    PressBack();
    EXPECT_FALSE(IsConfirming() || popup->IsClose());
    PressBack();
    EXPECT_TRUE(popup->IsClose());
}

TEST_F(Nickname, HasBlanksOnlyBetweenItsWords) {
    popup->mInput->Select();
    for (const char* letter : {" ", "A", "n", "n", " ", "L", "e", "e", " "}) {
        engine::Input::Get().Handle({.kind = engine::InputEvent::Kind::Text, .text = letter});
        runtime.RunFrame();
    }
    popup->OnConfirm();
    EXPECT_EQ(popup->mInput->value, "Ann Lee");
    popup->OnConfirm();
    Wait();
    EXPECT_EQ(CachingManager::GetUserName(), "Ann Lee");
}

TEST_F(Nickname, IsFreeOnceAndThenCostsGold) {
    const int cost = GameTableManager::ContentsConf()->nameChangeCost;
    TakeName("Pepper");
    EXPECT_EQ(CachingManager::GetUserName(), "Pepper");
    EXPECT_TRUE(popup->IsClose());

    Open();
    CachingManager::AddItem(static_cast<int>(GoodsType::Gold), cost - CachingManager::GetGoldCount());
    popup->mInput->SetValue("Pepper");
    popup->OnConfirm();
    EXPECT_EQ(Said(), "This is your name already.");
    TakeName("Paprika");
    EXPECT_EQ(CachingManager::GetUserName(), "Paprika");
    EXPECT_EQ(CachingManager::GetGoldCount(), 0);

    Open();
    TakeName("Salt");
    EXPECT_TRUE(manager.FindUIWindow<UIWindowDialogCommon>(true));  // offers to open the shop
    EXPECT_EQ(CachingManager::GetUserName(), "Paprika");
}

TEST_F(Nickname, CostsOnceHoweverOftenTheAnswerGetsLost) {
    CachingManager::RequestDownloadAndWriteCache({});
    Wait();
    TakeName("Pepper");
    Open();
    const int cost = GameTableManager::ContentsConf()->nameChangeCost;
    CachingManager::AddItem(static_cast<int>(GoodsType::Gold), cost - CachingManager::GetGoldCount());
    CachingManager::DirtyCaching();
    popup->mInput->SetValue("Paprika");
    popup->OnConfirm();
    for (const std::string_view lost : {WebAPI::USER_NAME_CHANGE, WebAPI::USER_NAME_CHANGE, {}}) {
        EXPECT_TRUE(IsConfirming());
        lostAnswer = lost;
        popup->OnConfirm();
        for (int second = 0; second < 3; ++second) Wait();
        if (auto* error = manager.FindUIWindow<UINetworkErrorPopup>(true)) error->Close();
    }
    EXPECT_TRUE(popup->IsClose());
    EXPECT_EQ(CachingManager::GetUserName(), "Paprika");
    EXPECT_EQ(CachingManager::GetGoldCount(), 0);
}

TEST_F(Nickname, TwoPlayersDontShareOne) {
    server::ServerPhone other(town, "other");
    other.SignIn();
    EXPECT_EQ(other.Ask(WebAPI::USER_NAME_CHANGE, RQBUserNameChangePacketBody{.name = "Pepper"}), 0);
    TakeName("Pepper");
    EXPECT_EQ(Said(), "This name is taken.");
    EXPECT_FALSE(IsConfirming() || popup->IsClose());
    TakeName("Salt");
    EXPECT_EQ(CachingManager::GetUserName(), "Salt");
}

}  // namespace
}  // namespace game
