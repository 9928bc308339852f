#include "game/player/CacheSections.h"

#include "engine/core/DescribeClasses.h"
#include "game/foundation/StringExtensions.h"

namespace game {
namespace {

const engine::DescribedClasses<UserCache, StageCache, QuestCache, EventCache, InventoryCache> kShared;
const engine::DescribedClasses<AdrewardChache, PlayGameInfoCache, MailCache, FriendCache,
                               FriendRecommendCache>
    kOthers;

}  // namespace

void UserCache::CopyTo(const UserCache& other) {
    GameCacheBase::CopyTo(other);
    user.CopyTo(other.user);
    tutorialList = other.tutorialList;
}

bool CollectData::Equals(const CollectData& other) const {
    return groupId == other.groupId && goodsId == other.goodsId && isComplete == other.isComplete &&
           (isComplete || collect == other.collect);
}

std::string CollectData::GetCollectText() const {
    if (isComplete) return "c";
    std::string digits;
    for (const std::uint8_t piece : collect) digits += static_cast<char>('0' + piece);
    return digits;
}

std::vector<std::uint8_t> CollectData::ToPieces(const std::string& digits) {
    return ToByteList(digits);
}

}  // namespace game
