#pragma once

#include <string>

#include "game/flow/WindowHost.h"

namespace game {

// What "UIWebviewWindow" shows.
struct UIWebviewData : IUIInfoData {
    std::string mUrl;
};

}  // namespace game
