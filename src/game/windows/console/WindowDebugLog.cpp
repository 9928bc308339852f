#include "game/windows/console/WindowDebugLog.h"

#include <utility>

#include "engine/assets/Template.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/windows/Show.h"

namespace game {
namespace {

const engine::DescribedClasses<WindowDebugLog> kClass;

engine::Ref<WindowDebugLog> instance;

}  // namespace

void WindowDebugLog::OnCreated() {
    instance = this;
    OnOpen();
}

void WindowDebugLog::AddLogText(std::string text) {
    if (instance) instance->AddText(std::move(text));
}

void WindowDebugLog::AddText(std::string text) {
    engine::SceneObject& line = engine::CopyObject(*mItem, &mTable->Object());
    line.SetActive(true);
    line.GetOrAddComponent<engine::Label>().text = std::move(text);
}

void WindowDebugLog::ShowGroup(int index) {
    ShowOnly(mGroups, index);
    if (index != 1) return;
    mTable->Reposition();
    StopRoutines("ResetPostion");
    StartRoutine(ResetPostion(), "ResetPostion");
}

engine::Routine WindowDebugLog::ResetPostion() {
    co_await engine::NextFrame();
    mScroll->SetDragAmount({1, 1}, false);
}

}  // namespace game
