#include "game/windows/console/ConsoleController.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "game/windows/console/ConsoleManager.h"

namespace game {
namespace {

const engine::DescribedClasses<ConsoleController> kClass;

constexpr std::ptrdiff_t kShownLines = 200;

}  // namespace

void ConsoleController::OnCreated() {
    mCommandLine->onSubmit.Add([this] { Submit(); });
}

void ConsoleController::Toggle() {
    mWindow->SetActive(!mWindow->IsActiveSelf());
    if (mWindow->IsActiveSelf()) mCommandLine->Select();
}

void ConsoleController::Submit() {
    const std::string line = mCommandLine->value;
    mCommandLine->SetValue({});
    mCommandLine->Select();
    ConsoleManager::Instance()->Run(line);
}

void ConsoleController::ShowLines(const std::vector<std::string>& lines) {
    std::string text;
    for (auto line = lines.end() - std::min(std::ssize(lines), kShownLines); line != lines.end(); ++line) {
        text += *line + "\n";
    }
    mOutput->text = std::move(text);
    mOutputView->InvalidateBounds();
    mOutputView->SetDragAmount({0, 1});
}

}  // namespace game
