#pragma once

#include <vector>

#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "game/ui/goods/UIItemCount.h"
#include "game/ui/goods/UIScrollItemShopBase.h"
#include "game/ui/goods/UIStandardItem.h"

// What the shops' lists are made of.

namespace game {

// So many of one thing.
class UIScrollItemGoods final : public UIScrollItemShopBase {
  public:
    engine::Ref<engine::SceneObject> mItemParent;
    engine::OptionalRef<engine::Label> mTitle;
    engine::Ref<engine::Label> mCountBefore;
    engine::OptionalRef<engine::SceneObject> mPlus;  // what is added to them, with mCountAfter on it
    engine::OptionalRef<engine::Label> mCountAfter;
    engine::OptionalRef<engine::SceneObject> mPromotionObject;  // so many per cent more, with mCountPer on it
    engine::OptionalRef<engine::Label> mCountPer;
    engine::OptionalRef<engine::SceneObject>
        mSpecialObjectGroup;  // several times as much, with mSpecial on it
    engine::OptionalRef<engine::Label> mSpecial;
    std::vector<engine::Ref<engine::SceneObject>> mPiles;  // of two, three … in place of the item: imgSize
    DESCRIBE(UIScrollItemGoods, UIScrollItemShopBase, mItemParent, mTitle, mCountBefore, mPlus, mCountAfter,
             mPromotionObject, mCountPer, mSpecialObjectGroup, mSpecial, mPiles)

    void SetInfo(const ShopTable& row, CallBack clickCallBack, engine::Callback refrshCallBack) override;

  private:
    void ShowPromotion();
    void ShowPicture();

    engine::Ref<UIStandardItem> mStandardItem;
};

// Several things at once.
class UIScrollItemShopPackage final : public UIScrollItemShopBase {
  public:
    engine::Ref<engine::Label> mTitle;
    engine::Ref<engine::SceneObject> mPromotionObject;  // so many per cent more, with mCountPer on it
    engine::Ref<engine::Label> mCountPer;
    engine::Ref<engine::SpriteWidget> mItemIcon, mItemExplainIcon;
    std::vector<engine::Ref<UIItemCount>> mContents;  // the first of them
    DESCRIBE(UIScrollItemShopPackage, UIScrollItemShopBase, mTitle, mPromotionObject, mCountPer, mItemIcon,
             mItemExplainIcon, mContents)
    DESCRIBE_METHODS(OnDeatilClick)

    void SetInfo(const ShopTable& row, CallBack clickCallBack, engine::Callback refrshCallBack) override;
    void OnDeatilClick();  // lists all that it holds
};

// What can be had for a film, above the list.
class UIShopTopExplain final : public UIScrollItemShopBase {
  public:
    engine::Ref<engine::Label> mDecription, mBuyItemCount;
    engine::Ref<engine::SpriteWidget> mBuyItemImage;
    DESCRIBE(UIShopTopExplain, UIScrollItemShopBase, mDecription, mBuyItemCount, mBuyItemImage)

    void SetInfo(const ShopTable& row, CallBack clickCallBack, engine::Callback refrshCallBack) override;
};

// A line of the main shop: a package, or as many goods as lie side by side.
class UIScrollItemShopGroup final : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> mPackageItemGroup, mGoldItemGroup;
    engine::Ref<UIScrollItemShopBase> mPackageItem;
    std::vector<engine::Ref<UIScrollItemShopBase>> mGoldShopItemList;
    DESCRIBE(UIScrollItemShopGroup, engine::Component, mPackageItemGroup, mGoldItemGroup, mPackageItem,
             mGoldShopItemList)

    static int GetLineCount();
    void SetItemInfo(int index, UIScrollItemShopBase::CallBack clickCallBack,
                     engine::Callback refrshCallBack);

  private:
    void Fill(const engine::Ref<UIScrollItemShopBase>& place, const Row<ShopTable>& row);

    UIScrollItemShopBase::CallBack mClickCallBack;
    engine::Callback mRefrshCallBack;
};

}  // namespace game
