#pragma once

#include <vector>

#include "engine/widgets/Label.h"
#include "game/ui/goods/UIScrollItemShopBase.h"
#include "game/ui/goods/UIWindowShopBase.h"

namespace game {

// A row that offers a time without banners and without advertisements between stages: how long it lasts, and
// its price.
class UIShopItemHelper final : public UIScrollItemShopBase {
  public:
    engine::Ref<engine::Label> mExpireLabel;
    DESCRIBE(UIShopItemHelper, UIScrollItemShopBase, mExpireLabel)

    void SetInfo(const ShopTable& row, CallBack clickCallBack, engine::Callback refrshCallBack) override;
};

// Sells times without advertisements; while one runs, shows how much of it is left.
class UIWindowShopAdRemove final : public UIWindowShopBase {
  public:
    std::vector<engine::Ref<engine::SceneObject>> mBuyObject, mInfoObject;  // the offers; the time left
    std::vector<engine::Ref<UIShopItemHelper>> mItemHelper;
    engine::Ref<engine::Label> mRemainTimeLabel;
    engine::Ref<engine::Widget> mCounter;  // as high as its contents
    DESCRIBE(UIWindowShopAdRemove, UIWindowShopBase, mBuyObject, mInfoObject, mItemHelper, mRemainTimeLabel,
             mCounter)

    void SetInfo(Info data) override;

    void ShopBuySuccessCallBack() override { Close(); }
    void ShopGoodsBuyCallback(const RSCallBackData& callBackData) override;
    void OnBuytem(const ShopTable& product) override;

  protected:
    void OnCreated() override;

  private:
    void ShowRemainTime(std::int64_t end);
    void ShowOffers();
};

}  // namespace game
