#include "game/windows/UIUtils.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Digest.h"
#include "engine/core/Format.h"
#include "engine/platform/Window.h"
#include "engine/widgets/InputLock.h"
#include "game/content/ResourcesManager.h"
#include "game/media/EffectManager.h"
#include "game/services/TimeManager.h"
#include "game/tables/TextTables.h"

namespace game::UIUtils {
namespace {

using GameTableManager::GetText;

constexpr std::int64_t kMinute = 60, kHour = 3600;
constexpr float kDesignRatio = 0.5625f, kDesignRatioUpright = 1.7777778f;
constexpr float kDesignWidth = 1080, kDesignHeight = 1920;

int WholeUnits(std::int64_t seconds, std::int64_t unit) {
    return static_cast<int>(std::floor(static_cast<float>(seconds) / static_cast<float>(unit)));
}

struct TimeTexts {
    int days, hours, minutes, moment;
};
std::string LargestUnit(std::int64_t seconds, std::int64_t daysFrom, const TimeTexts& texts) {
    if (seconds > daysFrom) return GetText(texts.days, WholeUnits(seconds, kDaySeconds));
    if (seconds > kHour) return GetText(texts.hours, WholeUnits(seconds, kHour));
    if (seconds > kMinute) return GetText(texts.minutes, WholeUnits(seconds, kMinute));
    return GetText(texts.moment);
}

}  // namespace

std::string GetRemainTime(std::int64_t seconds, bool oneLine) {
    return LargestUnit(seconds, 2 * kDaySeconds,
                       oneLine ? TimeTexts{1001000, 1001001, 1001002, 1001003}
                               : TimeTexts{1001035, 1001036, 1001037, 1001038});
}

std::string GetRemainTimeChallenge(std::int64_t seconds) {
    if (seconds > kDaySeconds) {
        const float days = static_cast<float>(seconds) / static_cast<float>(kDaySeconds);
        return GetText(1001000, static_cast<int>(std::ceil(days)));
    }
    if (seconds <= kMinute) return GetText(1001003);
    return engine::Format("{0:d2}:{1:d2}", seconds / kHour, seconds / kMinute % 60);
}

std::string GetLastTime(std::int64_t seconds) {
    return LargestUnit(seconds, kDaySeconds, {100002427, 100002426, 100002425, 100002424});
}

std::string GetTimeStringAuto(std::int64_t seconds) {
    return GetTimeString(
        seconds, seconds < kHour ? TimeStringType::LongTimePattern2 : TimeStringType::LongTimePattern3);
}

std::string GetTimeString(std::int64_t seconds, TimeStringType type) {
    const std::int64_t hours = seconds / kHour, minutes = seconds / kMinute - 60 * hours, rest = seconds % 60;
    switch (type) {
        case TimeStringType::LongTimePattern1: return engine::Format("{0:d2}", rest);
        case TimeStringType::LongTimePattern2:
            return engine::Format("{0:d2}:{1:d2}", seconds / kMinute, rest);
        case TimeStringType::LongTimePattern3:
            return engine::Format("{0:d2}:{1:d2}:{2:d2}", hours, minutes, rest);
        case TimeStringType::LongTimePattern4:
            return engine::Format("{0}D {1:d2}:{2:d2}:{3:d2}", seconds / kDaySeconds, hours % 24, minutes,
                                  rest);
    }
    return {};
}

std::string GetCountComma(std::int64_t count) {
    return engine::Format("{0:n0}", count);
}

std::string GetCountPersent(int value) {
    return GetText(1004001, value);
}

float ShareOf(std::int64_t part, std::int64_t whole) {
    return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0;
}

std::string GetQuantityForX(int name, int quantity) {
    return engine::Format("{0} x{1}", GetText(name), GetCountComma(quantity));
}

std::string GetItemQuantity(int itemIndex, std::int64_t quantity) {
    constexpr int kMinutes = 1001039;
    const Row<ItemTable> item = GameTableManager::GetNullableData<ItemTable>(itemIndex);
    const std::string number = GetCountComma(quantity);
    return item && item->IsInMinutes() ? GetText(kMinutes, number) : number;
}

std::string GetItemNameQuantity(int itemIndex, std::int64_t quantity) {
    const Row<ItemTable> item = GameTableManager::GetItemTable(itemIndex);
    if (!item) return {};
    return engine::Format("{0} {1}", GetText(item->name), GetItemQuantity(itemIndex, quantity));
}

std::string GetURLEncoding(std::string_view text) {
    constexpr std::string_view kPlain =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.!*()";
    constexpr char kDigits[] = "0123456789abcdef";
    std::string encoded;
    for (const char letter : text) {
        const auto byte = static_cast<unsigned char>(letter);
        if (letter == ' ') {
            encoded += '+';
        } else if (kPlain.find(letter) != kPlain.npos) {
            encoded += letter;
        } else {
            encoded += {'%', kDigits[byte >> 4], kDigits[byte & 15]};
        }
    }
    return engine::ToBase64(encoded);
}

int DateConvertIntTime(engine::DateTime date) {
    const engine::DateTime::Parts parts = date.ToParts();
    return parts.year * 10000 + parts.month * 100 + parts.day;
}

engine::DateTime GetDateTimeFromIntDate(int date) {
    return engine::DateTime::FromParts({date / 10000, date / 100 % 100, date % 100})
        .value_or(engine::DateTime{});
}

engine::DateTime GetUnixTime(std::int64_t seconds) {
    return engine::DateTime::FromUnixMilliseconds(0).AddSeconds(seconds);
}

std::int64_t GetUnixTimestamp(engine::DateTime date) {
    return (date.ticks - GetUnixTime(0).ticks) / engine::DateTime::kTicksPerSecond;
}

std::int64_t GetUnixTimestampMilliseconds(engine::DateTime date) {
    return (date.ticks - GetUnixTime(0).ticks) / (engine::DateTime::kTicksPerSecond / 1000);
}

int GetDayOfWeek(int day) {
    return day % 7 == 0 ? 7 : day % 7;
}

ItemType GetItemType(int itemIndex) {
    const Row<ItemTable> item = GameTableManager::GetItemTable(itemIndex);
    return item ? static_cast<ItemType>(item->invenType) : ItemType::NONE;
}

bool IsRecived(int itemIndex) {
    const Row<ItemTable> item = GameTableManager::GetItemTable(itemIndex);
    return item && item->getAll != 0 && item->limitType != 1;
}

int GetMailSendCount(const std::vector<RewardItem>& rewards) {
    return static_cast<int>(std::ranges::count(rewards, 1, &RewardItem::byMail));
}

engine::Vector2 GetScreenSize() {
    return engine::ScreenSize();
}

engine::Vector2 GetStretchValue(float width, float height) {
    const float ratio = width / height;
    if (ratio > kDesignRatio) return {(ratio - kDesignRatio) * kDesignHeight / 2, 0};
    return {0, (height / width - kDesignRatioUpright) * kDesignWidth / 2};
}

engine::Vector2 GetStretchRatio(float width, float height) {
    const float ratio = width / height;
    if (ratio > kDesignRatio) return {(ratio - kDesignRatio) * kDesignHeight / kDesignWidth + 1, 0};
    return {0, (height / width - kDesignRatioUpright) * kDesignWidth / kDesignHeight + 1};
}

engine::Vector2 GetScreenSizeStretchValue() {
    return GetStretchValue(GetScreenSize().x, GetScreenSize().y);
}

engine::Vector2 GetScreenSizeStretchRatio() {
    return GetStretchRatio(GetScreenSize().x, GetScreenSize().y);
}

bool GetClickLock() {
    return engine::InputLock::IsAnyLocked();
}

void DelayUnScaledTime(float seconds, engine::Callback callback) {
    EffectManager::Instance()->StartRoutine(CallAfter(engine::RealSeconds(seconds), std::move(callback)));
}

engine::SceneObject* GetAlramBossCharacter(int blockIndex) {
    const auto character = ResourcesManager::LoadBundle<engine::Template>(
        engine::Format("ui/prefabs/characters/boss_warning/boss_{0}.prefab", blockIndex), true);
    return character ? &character->Create(nullptr) : nullptr;
}

void DestroyChildrenForUI(engine::SceneObject& parent) {
    const std::vector<engine::SceneObject*> children = parent.Children();
    for (engine::SceneObject* child : children) child->Destroy();
}

}  // namespace game::UIUtils
