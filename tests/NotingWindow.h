#pragma once

#include <string>

#include "engine/platform/Window.h"

// Draws nothing, but notes what the device was asked for.
struct NotingWindow final : engine::Window {
    bool hasKeyboard = false;  // a player may put it away
    std::string openedUrl;

    void BeginTyping(const engine::Rect&) override { hasKeyboard = true; }
    void EndTyping() override { hasKeyboard = false; }
    void OpenUrl(const std::string& url) override { openedUrl = url; }

    engine::Vector2 PixelSize() const override { return {1080, 1920}; }
    bool CanDraw() const override { return false; }
    void ReadEvents(engine::Input&) override {}
    void Present() override {}
    bool TakeExposed() override { return false; }
    void SetOrientation(engine::Orientation) override {}
    void KeepAwake(bool) override {}
    std::string Clipboard() const override { return {}; }
    void SetClipboard(const std::string&) override {}
    std::string Language() const override { return "en"; }
};
