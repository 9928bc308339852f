#pragma once

#include <map>
#include <memory>

#include "engine/core/Runtime.h"
#include "engine/platform/Http.h"

namespace engine {

// Requests by libcurl. Each frame takes what has arrived and waits for nothing.
class CurlHttp final : public Http, public FrameSystem {
  public:
    explicit CurlHttp(Runtime& runtime);
    ~CurlHttp() override;

    Id Send(HttpRequest request, OnAnswer onAnswer) override;
    void Abort(Id id) override;
    HttpProgress Progress(Id id) const override;
    bool IsOnline() const override;

    void RunStep(FrameStep step) override;
    Nanoseconds NextDue() const override { return mTransfers.empty() ? kNever : mRuntime.clock.RealTime(); }

  private:
    struct Transfer;

    Transfer* FindEnded(int& result);

    Runtime& mRuntime;
    void* mMulti;
    std::map<Id, std::unique_ptr<Transfer>> mTransfers;
    Id mLastId = 0;
};

}  // namespace engine
