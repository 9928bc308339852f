#include "game/media/MaterialMoveUV.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"

namespace game {
namespace {

const engine::DescribedClasses<MaterialMoveUV> kClass;

}  // namespace

void MaterialMoveUV::OnEnabled() {
    if (mMaterial) mMaterial->textureOffset = mBaseOffset;
}

void MaterialMoveUV::OnUpdate() {
    if (!mMaterial) {
        if (!mRenderer || mRenderer->materials.empty()) return;
        mMaterial = mRenderer->OwnMaterials().front();
        mBaseOffset = mMaterial->textureOffset;
        return;
    }
    mCurrentTime += engine::Runtime::Get().clock.GameFrameTime();
    mMaterial->textureOffset = mBaseOffset + engine::Vector2{mUVx, mUVy} * mCurrentTime;
}

}  // namespace game
