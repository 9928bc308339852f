#include "game/ui/account/UIWindowGameTesterLogin.h"

#include "engine/core/DescribeClasses.h"
#include "engine/core/Text.h"
#include "game/media/SoundManager.h"
#include "game/tables/TextTables.h"
#include "game/ui/account/UIWindowLogin.h"
#include "game/windows/UIManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowGameTesterLogin> kClass;

constexpr int kTesterCode = 100000106;

}  // namespace

std::string UIWindowGameTesterLogin::PlayerPIN() {
    const auto* window = UIManager::Instance().FindUIWindow<UIWindowGameTesterLogin>(true);
    return window ? window->uid : std::string();
}

void UIWindowGameTesterLogin::OnCreated() {
    UIBaseWindow::OnCreated();
    mVersion->text = UIWindowLogin::VersionText();
    mInput->hint = GameTableManager::GetText(kTesterCode);
    mInput->onChange.Add([this] { OnChange(); });
    mInput->onSubmit.Add([this] { OnSubmit(); });
}

void UIWindowGameTesterLogin::OnChange() {
    const std::string typed(engine::Trim(mInput->value));
    if (!GameTableManager::CheckingSpecialText(typed)) mPreID = typed;
    mInput->SetValue(mPreID);
}

void UIWindowGameTesterLogin::OnSubmit() {
    if (mInput->value.empty()) return;
    uid = mInput->value;
    SoundManager::Instance()->PlaySound(SoundManager::mButtonClickSound);
}

}  // namespace game
