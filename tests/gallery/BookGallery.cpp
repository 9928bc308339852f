#include "gallery/BookGallery.h"

#include "engine/core/DescribeClasses.h"
#include "gallery/GalleryPlayer.h"
#include "game/player/Attendance.h"
#include "game/player/Goods.h"
#include "game/ui/goods/UINavigation.h"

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
