#include "game/ui/collection/UIWindowCollectionList.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/player/Collection.h"
#include "game/ui/collection/Shelves.h"
#include "game/ui/collection/UIWindowLobbyCollect.h"

namespace game {
namespace {

const engine::DescribedClasses<UIScrollItemCollectGroupSimple, UIWindowCollectionList> kClasses;

}  // namespace

void UIScrollItemCollectGroupSimple::SetInfo(const CollectGroupTable& group,
                                             engine::Function<void(int group)> onChoose) {
    mGroup = group.index;
    mOnChoose = std::move(onChoose);
    mSelected->SetActive(CachingManager::IsSelectGoods(mGroup));
    mReward->SetActive(CachingManager::IsGoodsGroupComplete(mGroup) &&
                       !CachingManager::IsGoodsGroupRewarded(mGroup));
    mPicture->SetSprite(group.nameImg);
    mName->text = Shelves::NameOf(mGroup);
    mCount->text = Shelves::CountOf(mGroup);
    mProgress->value = Shelves::ShareOf(mGroup);
}

void UIWindowCollectionList::SetInfo(Info data) {
    ShowShelves();
    UIBasePopup::SetInfo(std::move(data));
}

void UIWindowCollectionList::ShowShelves() {
    mList->Show(GameTableManager::GetOpenCollectGroupCount(),
                [this](UIScrollItemCollectGroupSimple& row, const Row<CollectGroupTable>& group) {
                    row.SetInfo(*group, [this](int chosen) { Choose(chosen); });
                });
}

void UIWindowCollectionList::Choose(int group) {
    Close();  // the list covers the shelf that the player wants to see
    if (CachingManager::IsSelectGoods(group)) return;
    CachingManager::SetSelectGoodsGroupIndex(group);
    ShowShelves();
    if (auto* book = UIWindowLobbyCollect::Instance()) book->ScrollToTargetByGroupIndex(group, false);
}

}  // namespace game
