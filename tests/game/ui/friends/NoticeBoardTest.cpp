#include "NotingWindow.h"
#include "game/net/TextureHost.h"
#include "game/net/WebStandIn.h"
#include "game/player/Events.h"
#include "game/player/Profile.h"
#include "game/services/TimeManager.h"
#include "game/ui/GameWindows.h"
#include "game/ui/friends/UIBoardWindow.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

constexpr std::int64_t kDay = 24 * 60 * 60;

struct Board : GameWindows, TextureHost {
    Board() {
        TextureHost::Set(this);
        runtime.clock.SetUtcMilliseconds(1'790'000'000'000);
        TimeManager::Instance()->StartTime();
    }
    ~Board() override { TextureHost::Set(nullptr); }
    void RequestTextureURL(const std::string& fileName, OnTexture callBack) override {
        asked.push_back(fileName);
        late.push_back(std::move(callBack));
    }
    UIBoardWindow& Open(const std::vector<BannerData>& notices) {
        CachingManager::SetBannerData(notices);
        auto* window = manager.OpenModalWindow<UIBoardWindow>();
        runtime.RunFor(0.5f);
        return *window;
    }
    BannerData Notice(std::int64_t seconds) const {
        const std::int64_t now = TimeManager::Instance()->GetCurrentServerTimeLong();
        return {.id = 1, .begin = now - kDay, .end = now + seconds, .bannerKr = "kr", .bannerEn = "en"};
    }

    WebStandIn web;
    NotingWindow device;
    std::vector<std::string> asked;
    std::vector<OnTexture> late;
};

TEST_F(Board, SaysHowLongANoticeHolds) {
    const std::pair<std::int64_t, std::string> cases[] = {
        {30 * kDay + 2, "none"}, {30 * kDay, "30 days"}, {3 * kDay, "3 days"}};
    UIBoardWindow& window = Open({Notice(kDay)});
    auto* row = window.mBoardList->GetItemObject(0)->GetComponent<UIScrollItemBoard>();
    for (const auto& [seconds, time] : cases) {
        row->SetInfo(Notice(seconds));
        EXPECT_EQ(row->mTime->IsActiveSelf() ? row->mTimeLabel->text : "none", time);
    }
    EXPECT_EQ(asked.front(), "en");
}

TEST_F(Board, SaysSoAnewWhenTheDayChanges) {
    UIBoardWindow& window = Open({Notice(30 * kDay + 2)});
    const auto* row = window.mBoardList->GetItemObject(0)->GetComponent<UIScrollItemBoard>();
    runtime.clock.SetUtcMilliseconds(runtime.clock.UtcMilliseconds() + kDay * 1000);
    runtime.RunFrame();
    EXPECT_TRUE(row->mTime->IsActiveSelf());
    EXPECT_EQ(row->mTimeLabel->text, "29 days");
}

TEST_F(Board, SaysWhatItIsAboutAndIsNewsOnce) {
    BannerData notice = Notice(kDay);
    notice.id = 1032152;
    CachingManager::SetBannerData({&notice, 1});
    EXPECT_TRUE(CachingManager::HasNewNotice());
    const auto* row = Open({notice}).mBoardList->GetItemObject(0)->GetComponent<UIScrollItemBoard>();
    EXPECT_EQ(row->mTitle->text, "New friends");
    EXPECT_EQ(row->mLine->text, "Send each other hearts");
    EXPECT_FALSE(CachingManager::HasNewNotice());
    notice.id = 103215;
    CachingManager::SetBannerData({&notice, 1});
    EXPECT_TRUE(CachingManager::HasNewNotice());
}

TEST_F(Board, APictureThatComesLateIsShownByItsOwnNoticeOnly) {
    BannerData other = Notice(kDay);
    other.id = 2;
    UIBoardWindow& window = Open({Notice(kDay)});
    auto* row = window.mBoardList->GetItemObject(0)->GetComponent<UIScrollItemBoard>();
    row->SetInfo(other);
    const auto picture = std::make_shared<engine::Texture>(engine::Image::Checks());
    late[0](picture);
    EXPECT_FALSE(row->mTexture->Object().IsActiveSelf());
    late[1](picture);
    EXPECT_EQ(row->mTexture->texture, picture);
}

TEST_F(Board, LeadsOnlyToPagesAndScreens) {
    BannerData notice = Notice(kDay);
    UIBoardWindow& window = Open({notice});
    const auto opened = [&](std::int16_t action, const std::string& address) {
        device.openedUrl.clear();
        notice.action = action;
        notice.linkEn = notice.linkKr = address;
        window.OnClickAcion(notice);
        return device.openedUrl;
    };
    EXPECT_EQ(opened(1, "https://a.example"), "https://a.example");
    EXPECT_EQ(opened(1, "file:///etc/passwd"), "");
    EXPECT_EQ(opened(1, "market://details"), "");
    EXPECT_EQ(opened(3, "market://details"), "market://details");
    EXPECT_EQ(opened(0, "https://others.example"), "https://others.example");
    notice.name = "bn_coupon";
    EXPECT_EQ(
        opened(1, "https://a.example"),
        "https://a.example?name=" + UIUtils::GetURLEncoding(CachingManager::GetUserName()) + "&lang=en");
    EXPECT_TRUE(window.Object().IsActiveSelf());
    opened(2, "SHOP_HEART");
    runtime.RunFor(2);
    EXPECT_FALSE(manager.FindUIWindow<UIBoardWindow>(true));
    EXPECT_TRUE(manager.FindUIWindow("UIWindowShopHeart"));
}

}  // namespace
}  // namespace game
