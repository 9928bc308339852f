#include "game/ui/framework/UINavigation.h"

#include "game/flow/SceneHost.h"
#include "game/ui/framework/UICommonPopup.h"

namespace game::UIUtils {

void IsLoginSceenMove() {
    constexpr int kTitle = 100000099, kQuestion = 100001005, kNo = 100000079, kYes = 100000078;
    UICommonPopup::Open(
        kTitle, kQuestion,
        [](int button) {
            if (button == 1) SceneHost::Get().SendLoginScene();
        },
        {kNo, kYes});
}

}  // namespace game::UIUtils
