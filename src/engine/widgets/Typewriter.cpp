#include "engine/widgets/Typewriter.h"

#include "engine/core/Runtime.h"
#include "engine/core/Text.h"
#include "engine/render/ColorMarks.h"

namespace engine {

void Typewriter::Restart() {
    mTyping.Stop();
    mTyping = StartRoutine(Type());
}

void Typewriter::Finish() {
    if (!IsRunning()) return;
    mTyping.Stop();
    if (auto* label = Object().GetComponent<Label>()) label->shownBytes = std::string::npos;
    onFinished.Call();
}

void Typewriter::OnDisabled() {
    mTyping.Stop();
    if (auto* label = Object().GetComponent<Label>()) label->shownBytes = std::string::npos;
}

Routine Typewriter::Type() {
    auto* label = Object().GetComponent<Label>();
    if (!label) co_return;
    label->shownBytes = 0;
    const Clock& clock = Runtime::Get().clock;
    const Nanoseconds start = clock.RealTime();
    int typed = 0;
    while (true) {
        co_await NextFrame();
        label = Object().GetComponent<Label>();
        if (!label) co_return;
        const std::string text = ReadColorMarks(label->text).text;
        const int due = static_cast<int>(ToSeconds(clock.RealTime() - start) * lettersPerSecond);
        for (; typed < due && label->shownBytes < text.size(); ++typed) {
            label->shownBytes = NextLetter(text, label->shownBytes);
        }
        if (label->shownBytes >= text.size()) break;
    }
    Finish();
}

}  // namespace engine
