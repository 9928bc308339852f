#pragma once

#include <string>

#include "engine/core/Format.h"
#include "game/net/WebManager.h"

namespace game {

// A server that can be reached and answers what it is told to.
struct WebStandIn : WebManager {
    WebStandIn() { WebManager::Set(this); }
    ~WebStandIn() override { WebManager::Set(nullptr); }

    int code = 0;           // of the answers
    bool isKnown = true;    // its address
    std::string inquiries;  // as they came

    bool IsConnectInternet() override { return true; }
    bool IsValidDomain() override { return isKnown; }
    void RequestServerInfoURL(const std::string&, OnCode onCode) override {
        isKnown = code == 0;
        onCode(code);
    }
    void RequestCustomerSatisfactionSend(int type, const std::string& content, const std::string& email,
                                         OnCode onCode) override {
        inquiries += engine::Format("{0} {1} {2}\n", type, content, email);
        onCode(code);
    }
    void RequestCustomerSatisfactionGuestSend(int type, const std::string& content, const std::string& email,
                                              OnCode onCode) override {
        RequestCustomerSatisfactionSend(type, "guest: " + content, email, std::move(onCode));
    }
};

}  // namespace game
