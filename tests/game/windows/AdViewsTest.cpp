#include "game/net/GameAccountManager.h"
#include "game/player/CachingManager.h"
#include "game/player/Purchases.h"
#include "game/services/TimeManager.h"
#include "game/tables/ConfigurationTables.h"
#include "game/ui/GameWindows.h"
#include "game/windows/common/UIAdLoadingPopup.h"
#include "game/windows/widgets/UIAdMovie.h"

namespace game {
namespace {

struct AdViews : GameWindows {};

TEST_F(AdViews, OurOwnAdvertisementLastsTwentySecondsOrUntilItIsClosed) {
    int calls = 0;
    auto* popup = manager.OpenModalWindow<UIAdLoadingPopup>();
    ASSERT_TRUE(popup);
    popup->SetInfo([&calls] { ++calls; });
    EXPECT_EQ(popup->mRemainTime->text, "20");
    runtime.RunFor(19.5f);
    EXPECT_EQ(calls, 0);
    runtime.RunFor(2);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(popup->IsClose());

    popup = manager.OpenModalWindow<UIAdLoadingPopup>();
    popup->SetInfo([&calls] { ++calls; });
    runtime.RunFor(1);
    ASSERT_TRUE(Tap("close"));
    runtime.RunFor(30);
    EXPECT_EQ(calls, 2);
}

TEST_F(AdViews, TheButtonSaysHowManyFilmsAreLeft) {
    auto& button = engine::SceneObject::Create("button", &root.Object());
    auto& badge = engine::SceneObject::Create("spr_icon_bg", &button);
    auto& label = engine::SceneObject::Create("count", &badge).AddComponent<engine::Label>();
    auto& isNew = engine::SceneObject::Create("spr_alarm", &button);
    auto& movie = button.AddComponent<UIAdMovie>();
    const int product = GameTableManager::ContentsConf()->freeGold;
    const int limit = GameTableManager::GetNullableData<ShopTable>(product)->limitCount;
    const auto text = [limit](const char* left) { return left + ("/" + std::to_string(limit)); };

    movie.UpdateCount();
    EXPECT_EQ(label.text, text("*"));
    GameAccountManager::Instance().SetAccount(7);
    CachingManager::LimitCountAdd(product, TimeManager::Instance()->GetCurrentServerTimeLong(), false);
    movie.UpdateCount();
    EXPECT_EQ(label.text, text(std::to_string(limit - 1).c_str()));
    EXPECT_FALSE(isNew.IsActiveSelf());  // the next ad takes a while
    runtime.RunFor(36'000);
    movie.UpdateCount();
    EXPECT_TRUE(isNew.IsActiveSelf());
    for (int i = 1; i < limit; ++i) CachingManager::LimitCountAdd(product, 0, false);
    movie.UpdateCount();
    EXPECT_FALSE(button.IsActiveSelf());
}

}  // namespace
}  // namespace game
