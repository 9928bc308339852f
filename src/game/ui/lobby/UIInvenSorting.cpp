#include "game/ui/lobby/UIInvenSorting.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/tables/TextTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIInvenSorting> kClass;

const std::vector<int> kCharcterOrders{1012002, 1005012, 1005017}, kPieceOrders{1012002, 1005013};  // texts

}  // namespace

void UIInvenSorting::SetSoritngData(bool isCharcter, int select, engine::Function<void(int)> clickCallback) {
    Object().SetActive(true);
    mClickCallBack = std::move(clickCallback);
    const std::vector<int>& orders = isCharcter ? kCharcterOrders : kPieceOrders;
    for (std::size_t i = 0; i < mBtnSprite.size(); ++i) {
        mBtnSprite[i]->Object().SetActive(i < orders.size());
        mBtnSprite[i]->SetSprite(static_cast<int>(i) == select ? "button-small-leaf" : "button-small-cream");
        if (i < orders.size()) mLabelArray[i]->text = GameTableManager::GetText(orders[i]);
    }
}

void UIInvenSorting::OnClick(int index) {
    const engine::Function<void(int)> chosen = std::move(mClickCallBack);
    OnClose();
    if (chosen) chosen(index);
}

void UIInvenSorting::OnClose() {
    Object().SetActive(false);
}

}  // namespace game
