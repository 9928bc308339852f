#include "game/net/records/CachePackets.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<RSCacheDownloadAllPacket, RQCacheChangeUploadPacket, RQCacheUploadAllPacket>
    kClasses;

}  // namespace
}  // namespace game
