#include "game/windows/widgets/UISpriteAni.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "game/windows/UIExtension.h"

namespace game {
namespace {

const engine::DescribedClasses<UISpriteAni, UISpriteAniEvent> kClasses;

std::string NameOf(const std::string& base, int index) {
    const std::string number = std::to_string(index);
    return base + std::string(number.size() < 3 ? 3 - number.size() : 0, '0') + number;
}

}  // namespace

void UISpriteAni::OnLateUpdate() {
    if (std::exchange(mPreSpriteIndex, mSpriteIndex) == mSpriteIndex) return;
    SetSprite(NameOf(mSpriteBaseName, mSpriteIndex));
    if (mIsSnap) TakeSizeOfPicture();
}

void UISpriteAniEvent::SpriteChangeEvent(int index) {
    UIExtension::SetSprite(mAniSprite.Get(), NameOf(mAniStrName, index), true);
}

}  // namespace game
