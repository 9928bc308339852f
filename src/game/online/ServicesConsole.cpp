#include "game/online/ServicesConsole.h"

#include <algorithm>
#include <string>

#include "engine/core/Format.h"
#include "engine/core/SceneObject.h"
#include "game/online/AdServiceStandIn.h"
#include "game/online/AdTest.h"
#include "game/online/AttributionStandIn.h"
#include "game/online/NoticesStandIn.h"
#include "game/online/SocialNetworkStandIn.h"
#include "game/online/StoreStandIn.h"
#include "game/services/analytics/LogManager.h"
#include "game/windows/console/ConsoleManager.h"

namespace game::ServicesConsole {
namespace {

using Words = engine::Console::Words;

// "Plays NotFound LoadsLate …"
template <engine::DescribedEnum E>
std::string Choices() {
    std::string names;
    for (const auto& member : engine::EnumOf<E>().members) names += " " + std::string(member.name);
    return names;
}

std::string TellStore(const Words& words) {
    const auto outcome = words.empty() ? std::nullopt : engine::FindEnum<StoreOutcome>(words.front());
    if (!outcome) return "One of:" + Choices<StoreOutcome>();
    StoreStandIn::Instance()->outcome = *outcome;
    return "The next purchase: " + words.front();
}

std::string TellAds(const Words& words) {
    const auto behaviour = words.empty() ? std::nullopt : engine::FindEnum<AdBehaviour>(words.front());
    if (!behaviour) return "One of:" + Choices<AdBehaviour>();
    const int count = words.size() > 1 ? std::max(ToInt(words[1]), 1) : 1;
    AdServiceStandIn::Instance()->SetNext(*behaviour, count);
    return "The next advertisement: " + words.front();
}

std::string ToggleAdTest(const Words& /*words*/) {
    engine::SceneObject& console = ConsoleManager::Instance()->Object();
    AdTest* shown = console.GetComponent<AdTest>();
    shown ? shown->Destroy() : static_cast<void>(console.AddComponent<AdTest>());
    return shown ? "Gone" : "Shown";
}

std::string TellSocial(const Words& words) {
    SocialNetworkStandIn& network = *SocialNetworkStandIn::Instance();
    if (words.empty()) {
        std::string lines;
        for (const std::string& shared : network.Shared()) lines += "shared by " + shared + "\n";
        return lines.empty() ? "nothing shared" : lines;
    }
    const auto answer = engine::FindEnum<SocialAnswer>(words.front());
    if (!answer) return "One of:" + Choices<SocialAnswer>();
    network.SetNext(*answer);
    return "Signed out; the next sign-in: " + words.front();
}

std::string ShowNotices(const Words& /*words*/) {
    return NoticesStandIn::Instance()->Describe();
}

std::string ShowAttribution(const Words& /*words*/) {
    std::string lines;
    for (const std::string& told : AttributionStandIn::Instance()->Told()) lines += told + "\n";
    return lines;
}

// "sent HeartUse Main=1 StageID=10001"
std::string ShowAnalytics(const Words& /*words*/) {
    std::string lines;
    for (const LogManager::Noted& event : LogManager::LatestEvents()) {
        lines += (event.isSent ? "sent " : "kept ") + event.name;
        for (const auto& [name, data] : event.parameters)
            lines += engine::Format(" {0}={1}", name, data.mValuie);
        lines += "\n";
    }
    return lines.empty() ? "nothing" : lines;
}

}  // namespace

void RegisterCommands() {
    engine::Console& commands = ConsoleManager::Instance()->Commands();
    commands.Add("store", "How the next purchase ends", "store [OUTCOME]", &TellStore);
    commands.Add("ad", "What becomes of the next advertisements", "ad [BEHAVIOUR] [COUNT]", &TellAds);
    commands.Add("ad-test", "Shows or hides buttons for trying out an advertisement service", "ad-test",
                 &ToggleAdTest);
    commands.Add("social", "What was shared with friends elsewhere, or how signing in there ends",
                 "social [ANSWER]", &TellSocial);
    commands.Add("notices", "What the device tells while the game is closed", "notices", &ShowNotices);
    commands.Add("attribution", "What advertisers of the game were told", "attribution", &ShowAttribution);
    commands.Add("analytics", "The last events, and whether they were sent: only players' builds do",
                 "analytics", &ShowAnalytics);
}

}  // namespace game::ServicesConsole
