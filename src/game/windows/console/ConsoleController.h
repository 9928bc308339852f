#pragma once

#include <string>
#include <vector>

#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TextInput.h"

namespace game {

// The console's window: the answers, and a line to type in.
class ConsoleController final : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> mWindow;  // without the button that shows it
    engine::Ref<engine::Label> mOutput;
    engine::Ref<engine::ScrollView> mOutputView;
    engine::Ref<engine::TextInput> mCommandLine;
    DESCRIBE(ConsoleController, engine::Component, mWindow, mOutput, mOutputView, mCommandLine)
    DESCRIBE_METHODS(Toggle)

    void Toggle();
    void ShowLines(const std::vector<std::string>& lines);  // shows the last of them

  protected:
    void OnCreated() override;

  private:
    void Submit();
};

}  // namespace game
