#include "game/ui/events/UIEventMarble_Piece.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tween.h"
#include "game/media/SoundManager.h"
#include "game/player/events/MarbleEvent.h"

namespace game {
namespace {

const engine::DescribedClasses<UIEventMarble_Piece> kClass;

}  // namespace

void UIEventMarble_Piece::Initialized(std::vector<engine::Ref<engine::Animator>> posList,
                                      engine::Callback trunCallBack) {
    mPosList = std::move(posList);
    mTurnCallBack = std::move(trunCallBack);
}

int UIEventMarble_Piece::Wrap(int pos) const {
    return GetCellPos(nullptr, pos, static_cast<int>(mPosList.size()));
}

void UIEventMarble_Piece::SetPos(int pos) {
    if (mPosList.empty()) return;
    mCurrentPosIndx = Wrap(pos);
    Object().SetLocalPosition(mPosList[mCurrentPosIndx]->Object().LocalPosition());
}

engine::Routine UIEventMarble_Piece::PlayMove(int cells) {
    constexpr int kStepSound = 2002, kLapSound = 2011;
    constexpr float kStepTime = 0.25f;
    const int step = cells < 0 ? -1 : 1;
    for (; cells != 0; cells -= step) {
        const int next = Wrap(mCurrentPosIndx + step);
        engine::Animator& cell = *mPosList[next];
        mAni->Play("Hop");
        co_await engine::Tween::MoveLocal(Object(), cell.Object().LocalPosition(), kStepTime)
            .SetEase(engine::Ease::CubicOut)
            .SetRealTime()
            .Start();
        mCurrentPosIndx = next;
        mPosList[next]->Play("Press");
        const bool isLap = step > 0 && next == 0;
        SoundManager::Instance()->PlaySound(isLap ? kLapSound : kStepSound);
        if (isLap) mTurnCallBack();
    }
}

}  // namespace game
