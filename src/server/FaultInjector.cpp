#include "server/FaultInjector.h"

#include <algorithm>
#include <optional>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace server {
namespace {

// Returns what is before the mark, and leaves in `text` what is after it.
std::string_view TakeUntil(std::string_view& text, char mark) {
    const std::size_t end = std::min(text.find(mark), text.size());
    const std::string_view taken = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return taken;
}

std::optional<FaultInjector::Fault> ReadFault(std::string_view line) {
    FaultInjector::Fault fault{.where = std::string(TakeUntil(line, '='))};
    std::string_view what = TakeUntil(line, '*');
    const auto kind = engine::FindEnum<Misbehaviour>(TakeUntil(what, ':'));
    const auto number = engine::ReadNumber<int>(what.empty() ? "0" : what);
    const auto times = engine::ReadNumber<int>(line.empty() ? "-1" : line);
    if (fault.where.empty() || !kind || !number || !times) return std::nullopt;
    fault.what = *kind;
    fault.number = *number;
    fault.times = *times;
    return fault;
}

}  // namespace

engine::Error FaultInjector::Set(std::string_view lines) {
    constexpr std::string_view kClock = "clock=";
    std::vector<Fault> faults;
    std::int64_t clockAhead = 0;
    bool isClosed = false;
    for (const std::string_view line : engine::SplitLines(lines)) {
        if (line.empty()) continue;
        const auto seconds = line.starts_with(kClock)
                                 ? engine::ReadNumber<std::int64_t>(line.substr(kClock.size()))
                                 : std::nullopt;
        if (line == "closed") {
            isClosed = true;
        } else if (seconds) {
            clockAhead = *seconds;
        } else if (const auto fault = ReadFault(line)) {
            faults.push_back(*fault);
        } else {
            return {"\"" + std::string(line) + "\" doesn't have the form WHERE=WHAT[:NUMBER][*TIMES]"};
        }
    }
    const std::scoped_lock lock(mLock);
    mFaults = std::move(faults);
    mClockAhead = clockAhead;
    mIsClosed = isClosed;
    return {};
}

FaultInjector::Fault FaultInjector::Take(std::string_view where) {
    const std::scoped_lock lock(mLock);
    const auto fault = std::ranges::find_if(mFaults, [where](const Fault& listed) {
        return listed.times != 0 && (listed.where == "*" || listed.where == where);
    });
    if (fault == mFaults.end()) return {};
    if (fault->times > 0) --fault->times;
    return *fault;
}

std::int64_t FaultInjector::ClockAhead() const {
    const std::scoped_lock lock(mLock);
    return mClockAhead;
}

bool FaultInjector::IsClosed() const {
    const std::scoped_lock lock(mLock);
    return mIsClosed;
}

}  // namespace server
