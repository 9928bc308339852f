#include "engine/core/Format.h"
#include "game/net/GameAccountManager.h"
#include "game/net/GameConfiguration.h"
#include "game/net/WebStandIn.h"
#include "game/net/records/MailPackets.h"
#include "game/ui/GameWindows.h"
#include "game/ui/lobby/UIServiceCenterPopup.h"
#include "game/windows/common/UINetworkErrorPopup.h"
#include "game/windows/common/UIRatingDialogs.h"
#include "game/windows/common/UIWindowToast.h"

namespace game {
namespace {

struct ServiceCenter : GameWindows {
    ServiceCenter() {
        popup = manager.OpenModalWindow<UIServiceCenterPopup>();
        runtime.RunFor(1);
    }
    void Write(const std::string& inquiry, const std::string& address) {
        popup->mInquireInput->SetValue(inquiry);
        popup->mMailInput->SetValue(address);
    }
    std::string Inquiries() {  // sent since the last call
        std::string inquiries;
        for (const WebRequest& request : std::exchange(web.requests, {})) {
            RQCustomerSatisfactionGuestBody letter;
            EXPECT_FALSE(engine::ReadMessagePack(request.body, letter));
            inquiries += engine::Format(
                "{0} {1}{2} {3}\n", letter.type, request.path == WebAPI::CS_REQUEST_GUEST ? "guest: " : "",
                letter.request.substr(0, letter.request.find("\n\nSystemMemory : ")), letter.email);
        }
        return inquiries;
    }
    std::string Said() { return manager.FindUIWindow<UIWindowToast>(true)->mLabelToastMessage->text; }

    WebStandIn web;
    UIServiceCenterPopup* popup;
};

TEST_F(ServiceCenter, SendsWhatWasWrittenAndWhatItIsAbout) {
    Tap("send");
    EXPECT_EQ(Said(), "Please write a few words first.");
    Write("My hearts are gone", "ann@farm");
    Tap("send");
    EXPECT_EQ(Said(), "This is not an e-mail address.");
    EXPECT_EQ(Inquiries(), "");

    popup->mMailInput->SetValue("ann@farm.example");
    Tap("about");
    EXPECT_FALSE(popup->mSelectObjectArray[1]->IsActiveSelf());
    Tap("2");
    EXPECT_EQ(popup->mInquireType->text, "Account");
    EXPECT_TRUE(popup->mSelectObjectArray[1]->IsActiveSelf());
    web.code = 5000;
    Tap("send");
    EXPECT_FALSE(popup->IsClose());
    web.code = 0;
    GameAccountManager::Instance().SetAccount(7);
    Tap("send");
    popup->OnSendClick();
    EXPECT_EQ(Inquiries(),
              "2 guest: My hearts are gone ann@farm.example\n2 My hearts are gone ann@farm.example\n");
    EXPECT_EQ(Said(), "Thank you! We will answer by e-mail.");
    EXPECT_TRUE(popup->IsClose());

    runtime.RunFor(1);
    popup = manager.OpenModalWindow<UIServiceCenterPopup>();
    EXPECT_TRUE(popup->mInquireInput->value.empty() && popup->mMailInput->value.empty());
    Write("Hello", "ann@farm.example");
    popup->OnSendClick();
    EXPECT_EQ(Inquiries(), "4 Hello ann@farm.example\n");
}

TEST_F(ServiceCenter, GuestsFindTheServerFirst) {
    Write("Hello", "ann@farm.example");
    web.isKnown = false;
    web.code = -1;
    Tap("send");
    EXPECT_EQ(Inquiries(), "");
    EXPECT_TRUE(manager.FindUIWindow<UINetworkErrorPopup>(true));
    manager.FindUIWindow<UINetworkErrorPopup>(true)->Close();
    runtime.RunFor(1);
    web.code = 0;
    Tap("send");
    EXPECT_EQ(Inquiries(), "4 guest: Hello ann@farm.example\n");
}

TEST_F(ServiceCenter, ALateAnswerLeavesTheNextLetterAlone) {
    web.isSlow = true;
    Write("My hearts are gone", "ann@farm.example");
    Tap("send");
    PressBack();
    runtime.RunFor(1);
    EXPECT_EQ(manager.OpenModalWindow<UIServiceCenterPopup>(), popup);
    Write("They are back", "ann@farm.example");
    web.Continue();
    EXPECT_FALSE(popup->IsClose());
    EXPECT_EQ(popup->mInquireInput->value, "They are back");
}

TEST_F(ServiceCenter, CountsLettersAndTakesNoEmoji) {
    popup->mInquireInput->SetValue("Für 한국");
    EXPECT_EQ(popup->mInquireTextCount->text, "6/256");
    for (const char* refused : {"Für 한국😀", "a\u3000b"}) {
        popup->mInquireInput->SetValue(refused);
        EXPECT_EQ(popup->mInquireInput->value, "Für 한국");
    }
}

TEST_F(ServiceCenter, TheBackKeyClosesWhatIsOpenToChooseFrom) {
    Tap("about");
    PressBack();
    EXPECT_TRUE(!popup->mTypeSelectGroup->IsActive() && !popup->IsClose());
    PressBack();
    EXPECT_TRUE(popup->IsClose());
}

TEST_F(ServiceCenter, KnowsAddresses) {
    for (const char* address :
         {"a@b.c", "ann.lee+game@mail.farm-shop.example", "write to a@b.c!", "x@y a@b.c"}) {
        EXPECT_TRUE(UIServiceCenterPopup::IsValidEmailAddress(address)) << address;
    }
    for (const char* other :
         {"", "ann", "@b.c", "a@b", "a@.c", "a@b.", "a@-b.c", "a@b-.c", "a.@b.c", "a@b_c.d"}) {
        EXPECT_FALSE(UIServiceCenterPopup::IsValidEmailAddress(other)) << other;
    }
}

TEST_F(ServiceCenter, OpensForWhoDoesNotLikeTheGame) {
    popup->Close();
    runtime.RunFor(1);
    GameConfiguration::Instance().mAppReview = false;
    UIUtils::OpenAppraise();
    GameConfiguration::Instance().mAppReview = true;
    runtime.RunFor(1);
    Tap("no");
    runtime.RunFor(1.5f);
    Tap("yes");
    runtime.RunFor(1.5f);
    EXPECT_TRUE(manager.FindUIWindow<UIServiceCenterPopup>(true));
}

}  // namespace
}  // namespace game
