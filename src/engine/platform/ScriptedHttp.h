#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Runtime.h"
#include "engine/platform/Http.h"

namespace engine {

// Servers that answer as they are told, and a network that comes and goes, by the engine's own clock. Nothing
// leaves the machine.
//
//     ScriptedHttp http(runtime);
//     http.answer = [](const HttpRequest&) -> HttpAnswer { return {.status = 200, .body = "1790000000"}; };
class ScriptedHttp final : public Http, public FrameSystem {
  public:
    explicit ScriptedHttp(Runtime& runtime);
    ~ScriptedHttp() override;

    // Answers each request; if it isn't set, none is answered.
    std::function<HttpAnswer(const HttpRequest&)> answer;
    float delay = 0;  // seconds that an answer takes; longer than the request's limit: a time-out
    bool isOnline = true;
    std::vector<HttpRequest> requests;  // as they came

    Id Send(HttpRequest request, OnAnswer onAnswer) override;
    void Abort(Id id) override { mWaiting.erase(id); }
    HttpProgress Progress(Id) const override { return {}; }
    bool IsOnline() const override { return isOnline; }

    void RunStep(FrameStep step) override;
    Nanoseconds NextDue() const override;

  private:
    struct Waiting {
        HttpAnswer answer;
        OnAnswer onAnswer;
        Nanoseconds due;
    };

    Runtime& mRuntime;
    std::map<Id, Waiting> mWaiting;
    Id mLastId = 0;
};

}  // namespace engine
