#include "soak/EveningServer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstdlib>

#include "engine/core/Json.h"
#include "game/net/records/AccountPackets.h"
#include "game/net/records/AppVersion.h"
#include "game/net/records/Envelope.h"
#include "game/net/records/StoreRecords.h"
#include "game/net/records/WebAPI.h"

namespace game {
namespace {

constexpr const char* kPhrase = "fig&wick9";

}  // namespace

EveningServer::EveningServer(std::uint64_t seed)
    : mBegin(1'790'000'000'000 + static_cast<std::int64_t>(seed % 60) * 86'400'000),
      mServer(server::GameServer::Open({.clock = [this] { return Now(); }, .phrase = kPhrase})),
      mListener({.appVersion = std::string(kAppVersion)}, *mServer, mFaults) {
    EXPECT_TRUE(mListener.Open());
    mListening = std::jthread([this] { mListener.Listen(); });
    mClient.emplace(mListener.Address());
    setenv("FIGWICK_SERVER", mListener.Address().c_str(), 1);
    setenv("FIGWICK_PHRASE", kPhrase, 1);
}

EveningServer::~EveningServer() {
    mClient.reset();
    mListener.Close();
    unsetenv("FIGWICK_SERVER");
    unsetenv("FIGWICK_PHRASE");
}

std::int64_t EveningServer::Now() const {
    return mBegin + (mRuntime ? mRuntime->clock.RealTime() / 1'000'000 : 0);
}

void EveningServer::Connect(engine::ScriptedHttp& http, engine::Runtime& runtime) {
    runtime.clock.SetUtcMilliseconds(mBegin);
    runtime.application.version = kAppVersion;
    mRuntime = &runtime;
    mHttp = &http;
    http.answer = [this](const engine::HttpRequest& request) { return Answer(request); };
}

void EveningServer::Disconnect() {
    mBegin = Now() + 3'600'000;
    mRuntime = nullptr;
}

// All is well again half of the time.
std::string EveningServer::Disturb(engine::Random& chance) {
    constexpr std::array kCodes{1000, 1001, 1002, 1003, 1007, 1009, 1010, 1013, 2002, 2005, 2007,
                                2009, 2010, 2019, 4000, 5000, 5002, 5003, 9004, 9005, 31337};
    constexpr std::array kFaults{"http:503", "garbage", "empty", "cut", "lost"};
    const int kind = chance.Range(0, 8);
    mHttp->isOnline = kind != 0;
    mHttp->delay = kind == 1 ? chance.Range(2.0f, 60.0f) : chance.Range(0.0f, 0.5f);
    std::string fault;
    if (kind == 2) fault = chance.Pick(kFaults);
    if (kind == 3) fault = "code:" + std::to_string(chance.Pick(kCodes));
    if (!fault.empty()) fault = "*=" + fault + "*" + std::to_string(chance.Range(1, 20));
    EXPECT_EQ(mFaults.Set(fault).text, "");
    return kind == 0 ? "no net" : kind == 1 ? "late answers" : fault.empty() ? "good net" : fault;
}

engine::HttpAnswer EveningServer::Answer(const engine::HttpRequest& request) {
    const std::string path = request.url.substr(std::min(request.url.find('/', 8), request.url.size()));
    const httplib::Result result = request.method == engine::HttpRequest::Method::Post
                                       ? mClient->Post(path, request.body, "application/octet-stream")
                                       : mClient->Get(path);
    if (!result) return {};
    if (result->status == 200) NoteSecrets(path, result->body);
    return {.status = result->status, .body = result->body};
}

void EveningServer::NoteSecrets(std::string_view path, const std::string& answer) {
    RSLoginPacketBody login;
    StoreOrder order;
    if (path.find(WebAPI::ACCOUNT_LOGIN) != path.npos && !engine::ReadMessagePack(BodyOf(answer), login))
        mSecrets.insert({login.sessionId, login.uid});
    if (path == "/store/buy" && !engine::ReadJson(answer, order)) mSecrets.insert(order.token);
    mSecrets.erase("");
}

bool EveningServer::IsSafe(std::string_view line) const {
    const auto isIn = [line](std::string_view secret) { return line.find(secret) != line.npos; };
    return !isIn(kPhrase) && !isIn("sessionId") && std::ranges::none_of(mSecrets, isIn) &&
           std::ranges::none_of(line, [](char c) { return c >= 0 && c < ' ' && c != '\n' && c != '\t'; });
}

}  // namespace game
