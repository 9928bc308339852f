#include "game/ui/lobby/UILobbyOptionSticker.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"

namespace game {
namespace {

const engine::DescribedClasses<UILobbyOptionSticker> kClass;

// How far away the first button is, how long the strip is for it alone, and how much each further one adds.
constexpr float mBaseWith = 202, mBaseHeadWith = 334, mAddWith = 200;
constexpr float kHeight = 182;

}  // namespace

void UILobbyOptionSticker::Open() {
    LayOutButtons();
    if (mAni) mAni->SetBool("show", true);
}

void UILobbyOptionSticker::Close() {
    if (mAni) mAni->SetBool("show", false);
}

void UILobbyOptionSticker::LayOutButtons() {
    float further = 0;
    for (const auto& button : mButtons) {
        button->SetActive(true);
        button->SetLocalPosition({-mBaseWith - further, kHeight, 0});
        further += mAddWith;
    }
    mBaseSpr->size.x = mBaseHeadWith - mAddWith + further;
}

}  // namespace game
