#pragma once

#include <string>
#include <vector>

#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Table.h"

namespace game {

// Shows developers lines from anywhere in the code, once the console's command "log" has opened it:
//
//     WindowDebugLog::AddLogText("hearts: " + std::to_string(hearts));
class WindowDebugLog final : public engine::Component {
  public:
    engine::Ref<engine::ScrollView> mScroll;
    engine::Ref<engine::Table> mTable;                      // of the lines
    std::vector<engine::Ref<engine::SceneObject>> mGroups;  // shown while it is closed; while it is open
    engine::Ref<engine::SceneObject> mItem;                 // template of a line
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
