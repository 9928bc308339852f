#include "gallery/BookGallery.h"

#include <memory>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "gallery/GalleryPlayer.h"
#include "game/flow/UIIntInfoData.h"
#include "game/player/Attendance.h"
#include "game/player/CachingManager.h"
#include "game/player/Collection.h"
#include "game/player/Goods.h"
#include "game/ui/collection/UIWindowLobbyCollect.h"
#include "game/ui/goods/UINavigation.h"
#include "game/ui/lobby/UIWindowLobby.h"
#include "game/windows/UIManager.h"

using namespace game;

namespace {

const engine::DescribedClasses<BookGallery> kClass;

}  // namespace

void BookGallery::OnCreated() {
    LetPlay(60);
    AttendanceCache& days = CachingManager::GetAttendCache();
    days.lastRewardIndex = 109;
    days.attendCnt = 9;
    days.free = {1, 2, 3, 4, 5, 6, 7};

    CachingManager::AddItem(8, 14);
    CachingManager::SetSelectGoodsGroupIndex(100);
    CachingManager::GameCache().inventoryCache.collects.Set(
        100, {.groupId = 100, .goodsId = 106, .collect = {1, 0, 1, 1, 0, 1, 1, 0, 0}});
}

void BookGallery::OnClickStamps() {
    UIUtils::CreateAttendanceUI();
}

void BookGallery::OnClickPass() {
    UIUtils::CreateBattlePassUI();
}

void BookGallery::OnClickPassBought() {
    CachingManager::AddItem(403, 1);
    UIUtils::CreateBattlePassUI();
}

void BookGallery::OnClickShelves() {
    Object().SetActive(false);
    UIManager::Instance().OpenModalWindow<UIWindowLobbyCollect>();
    UIManager::Instance().OpenModalWindow<UIWindowLobby>()->ShowPage(UIWindowLobby::Page::Book);
}

void BookGallery::OnClickPicture() {
    auto goods = std::make_shared<UIIntInfoData>();
    goods->mValue = 106;
    WindowHost::Get().OpenModalWindow("UIWindowCollect", std::move(goods));
}

void BookGallery::OnClickAllShelves() {
    WindowHost::Get().OpenModalWindow("UIWindowCollectionList");
}

void BookGallery::OnClickNoPieces() {
    CachingManager::AddItem(8, -CachingManager::GetGoodsPieceCount());
    OnClickPicture();
    WindowHost::Get().OpenModalWindow("UIWindowLackPiece");
}

void BookGallery::OnClickAvatarDraw() {
    CachingManager::AddItem(950100, 3);
    UIUtils::CreateGachaUI();
}
