#include "game/net/records/CachePackets.h"

#include "engine/core/DescribeClasses.h"

namespace game {
namespace {

const engine::DescribedClasses<RSCacheDownloadAllPacket, RQCacheChangeUploadPacket, RQCacheUploadAllPacket,
                               RQLogsUploadPacket>
    kClasses;

}  // namespace
}  // namespace game
