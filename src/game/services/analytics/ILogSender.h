#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Format.h"
#include "engine/core/OrderedMap.h"

namespace game {

enum class LogValueType { Long, Double, Text };

// One value of an event. It travels as text; its type says what the service gets.
struct LogData {
    LogValueType mValueType = LogValueType::Text;
    std::string mValuie;

    LogData() = default;
    LogData(std::integral auto value) : mValueType(LogValueType::Long), mValuie(std::to_string(value)) {}
    LogData(double value) : mValueType(LogValueType::Double), mValuie(engine::Format("{0}", value)) {}
    LogData(std::string value) : mValuie(std::move(value)) {}
    LogData(const char* value) : mValuie(value) {}
};

using LogParameters = engine::OrderedMap<std::string, LogData>;

// A place that the game's events go to.
class ILogSender {
  public:
    virtual ~ILogSender() = default;
    virtual ILogSender* Initialize() = 0;  // returns itself
    virtual void Send(std::string_view evt, const LogParameters& parameters) = 0;
};

}  // namespace game
