#pragma once

#include <string>
#include <vector>

#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Table.h"

namespace game {

// Lines on the screen for developers, from anywhere in the code, while the console's command "log" shows them:
//
//     WindowDebugLog::AddLogText("hearts: " + std::to_string(hearts));
class WindowDebugLog final : public engine::Component {
  public:
    engine::Ref<engine::ScrollView> mScroll;
    engine::Ref<engine::Table> mTable;                      // of the lines
    std::vector<engine::Ref<engine::SceneObject>> mGroups;  // what is seen while it is closed, and while open
    engine::Ref<engine::SceneObject> mItem;                 // a line
    DESCRIBE(WindowDebugLog, engine::Component, mScroll, mTable, mGroups, mItem)
    DESCRIBE_METHODS(OnOpen, OnClose)

    static void AddLogText(std::string text);
    void AddText(std::string text);

    void ShowGroup(int index);
    void OnOpen() { ShowGroup(1); }  // at its newest line
    void OnClose() { ShowGroup(0); }

  protected:
    void OnCreated() override;

  private:
    engine::Routine ResetPostion();
};

}  // namespace game
