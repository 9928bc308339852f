#include "game/online/NoticesStandIn.h"

#include <algorithm>

#include "engine/core/DateTime.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/Digest.h"
#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/platform/Files.h"
#include "game/content/ResourceUtils.h"
#include "game/services/SystemManager.h"

namespace game {
namespace {

const engine::DescribedClasses<NoticesStandIn, NoticesStandIn::Entry, NoticesStandIn::Kept> kClasses;

constexpr std::size_t kLongest = 50;

std::int64_t Now() {
    return engine::Runtime::Get().clock.UtcSeconds();
}

std::string Path() {
    return ResourceUtils::ToCacheAssetsPath("notices.json");
}

}  // namespace

void NoticesStandIn::OnCreated() {
    LocalNotification::Set(this);
    PushService::Set(this);
    const std::string text = engine::Files::Get().Load(Path()).value_or("{}");
    if (engine::ReadJson(text, mKept)) mKept = {};
}

void NoticesStandIn::Keep() const {
    engine::Files::Get().Write(Path(), engine::WriteJson(mKept, {.isIndented = true}));
}

std::string NoticesStandIn::Describe() const {
    std::string lines;
    for (const Entry& notice : mKept.notices) {
        const char* state = notice.isCancelled ? "cancelled" : notice.due <= Now() ? "told" : "waits";
        lines += engine::Format(
            "{0} {1}: {2} ({3})\n", notice.id,
            engine::DateTime::FromUnixMilliseconds(notice.due * 1000).ToText("yyyy-MM-dd HH:mm"),
            notice.message, state);
    }
    for (const std::string& topic : mKept.topics) lines += "hears of " + topic + "\n";
    return lines.empty() ? "nothing" : lines;
}

// --- Notifications

int NoticesStandIn::SendNotification(const Notice& notice) {
    CancelNotification(notice.id);
    mKept.notices.push_back({notice.id, Now() + notice.delayMs / 1000, notice.message});
    if (mKept.notices.size() > kLongest) mKept.notices.erase(mKept.notices.begin());
    Keep();
    return notice.id;
}

void NoticesStandIn::CancelNotification(int id) {
    bool hasChanged = false;
    for (Entry& notice : mKept.notices) {
        if (notice.id != id || notice.isCancelled || notice.due <= Now()) continue;
        notice.isCancelled = hasChanged = true;
    }
    if (hasChanged) Keep();
}

// --- Topics

void NoticesStandIn::Subscribe(std::string_view topic) {
    if (std::ranges::find(mKept.topics, topic) != mKept.topics.end()) return;
    mKept.topics.emplace_back(topic);
    Keep();
}

void NoticesStandIn::Unsubscribe(std::string_view topic) {
    if (std::erase(mKept.topics, topic) > 0) Keep();
}

void NoticesStandIn::ListenToToken(engine::Function<void(std::string)> onToken) {
    onToken(engine::ToHex(engine::Md5("push " + SystemManager::DeviceID)));
}

}  // namespace game
