#include "game/windows/widgets/UIMoveDirect.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "game/foundation/RunOnce.h"

namespace game {
namespace {

const engine::DescribedClasses<UIMoveDirect> kClass;

constexpr engine::Vector3 kAboveGoal{0, 20, 0};

}  // namespace

void UIMoveDirect::StartDirect(engine::Vector3 vecFrom, engine::Vector3 vecGoal, engine::Callback callback) {
    Object().SetPosition(vecFrom);
    mVecFrom = Object().LocalPosition();
    mVecGoal = mVecFrom + Object().ToLocal(vecGoal);
    mTrFrom = mTrGoal = nullptr;
    mCallback = std::move(callback);
    StartDirect();
}

void UIMoveDirect::StartDirect(engine::SceneObject* trFrom, engine::SceneObject* trGoal,
                               engine::Callback callback) {
    mTrFrom = trFrom;
    mTrGoal = trGoal;
    mCallback = std::move(callback);
    StartDirect();
}

void UIMoveDirect::StartDirect() {
    if (IsActive()) return Begin();
    SetEnabled(true);
    Object().SetActive(true);
}

void UIMoveDirect::OnEnabled() {
    Begin();
}

void UIMoveDirect::Begin() {
    mState = State::Appear;
    mDelta = 0;
    if (mTrFrom) {
        Object().SetPosition(mTrFrom->Position());
        mVecFrom = Object().LocalPosition();
    }
    if (mTrGoal) mVecGoal = Object().LocalPosition() + Object().ToLocal(mTrGoal->Position()) + kAboveGoal;
    mVecStraight = {mVecGoal.x - mVecFrom.x, mVecGoal.y - mVecFrom.y};

    engine::Random& random = engine::Runtime::Get().random;
    mCurveValue = random.Range(mMinCurveValue, mMaxCurveValue);
    CurveWay way = mCurveWay;
    if (way == CurveWay::Random) way = random.Range(0, 2) == 0 ? CurveWay::Left : CurveWay::Right;
    const engine::Vector2 side = way == CurveWay::Left ? engine::Vector2{-mVecStraight.y, mVecStraight.x}
                                                       : engine::Vector2{mVecStraight.y, -mVecStraight.x};
    const float length = engine::Length(side);
    mVecPerp = length > 0 ? side * (1 / length) : engine::Vector2{};
}

void UIMoveDirect::OnUpdate() {
    if (mState == State::DisAppear) return;
    mDelta += engine::Runtime::Get().clock.RealFrameTime();
    if (mDelta >= mDuration()) return Object().SetActive(false);
    if (mDelta < mDurationAppear) return;
    mState = State::Move;
    const float done = (mDelta - mDurationAppear) / mDuration_Move;
    const engine::Vector2 way =
        mVecStraight * mAniSpeed.Evaluate(done) + mVecPerp * (mCurveValue * mAniCurve.Evaluate(done));
    Object().SetLocalPosition(mVecFrom + engine::Vector3{way.x, way.y, 0});
    if (!mStartSprite) return;
    mStartSprite->Object().SetLocalScale({mScaleCurveX.Evaluate(done), mScaleCurveY.Evaluate(done), 1});
    mStartSprite->color.a = mAniAlpha.Evaluate(done);
}

void UIMoveDirect::OnDisabled() {
    if (std::exchange(mState, State::DisAppear) == State::DisAppear) return;
    Object().SetLocalPosition(mVecGoal);
    RunOnce(mCallback);
}

}  // namespace game
