#include "engine/core/DescribeClasses.h"
#include "engine/core/Numbers.h"
#include "game/net/records/AccountPackets.h"
#include "game/net/records/FriendPackets.h"
#include "game/net/records/MailPackets.h"
#include "game/net/records/ServerRecords.h"
#include "game/net/records/ShopPackets.h"
#include "game/net/records/StoreRecords.h"

namespace game {
namespace {

const engine::DescribedClasses<DomainInfo, RQLoginPacket, RSLoginPacketBody, RQFindLoginPacket,
                               RSFindLoginPacketBody, RQBAccountLinkPacket, RSAccountLinkPacketBody,
                               RSAccountUnlinkPacketBody, RSAccountAllPacketBody, RQUserFindPacketBody,
                               RSUserFindPacketBody, RQBUserNameChangePacketBody, RSUserNameChangePacketBody,
                               RQUserTimeZonePacketBody, RSUserTimeZonePacketBody, RQBPushAgree>
    kAccountClasses;
const engine::DescribedClasses<RewardItem, RSMailListPacketBody, RQMailOpenPacketBody, RSMailOpenPacketBody,
                               RQBMailSendPacketody, RQCouponUsePacketBody, RSCouponUsePacketBody,
                               RQCustomerSatisfactionBody, RQCustomerSatisfactionGuestBody>
    kMailClasses;
const engine::DescribedClasses<RSShopBuyCheckBody, RQBShopBuyPacketBody, RQShopBuyOtherPacketBody,
                               RSShopBuyPacketBody, RSShopBuyOtherPacketBody, StoreQuestion, StoreOrder>
    kShopClasses;
const engine::DescribedClasses<RSFriendAllPacketBody, RSFriendRecommendPacketBody,
                               RQBFriendHeartSendPacketody, RSBFriendHeartSendPacketody,
                               RQBFriendApprovePacketBody, RQBFriendDeletePacketBody, RQFriendFindPacketBody,
                               RSFriendFindPacketBody>
    kFriendClasses;

}  // namespace

std::string RQShopBuyBasePacketBody::SignedText(std::int64_t payer) const {
    return engine::WriteNumber(payer) + "." + engine::WriteNumber(productId);
}

}  // namespace game
