#pragma once

#include <cstdint>
#include <vector>

#include "game/net/records/Envelope.h"
#include "game/net/records/FriendPackets.h"
#include "server/States.h"
#include "server/World.h"

namespace server {

// Who knows whom, and the hearts they give each other: one a friend and day.
class Friends {
  public:
    Friends(World& world, States& states);

    // --- Also for neighbours, who do it by themselves
    bool AreFriends(std::int64_t player, std::int64_t other);
    void Befriend(std::int64_t player, std::int64_t other, bool isSocial = false);
    void Ask(std::int64_t sender, std::int64_t receiver, bool isSocial = false);
    Code Accept(std::int64_t player, std::int64_t sender);  // of a request
    void GiveHeart(std::int64_t giver, std::int64_t receiver);
    std::int64_t MidnightOf(std::int64_t player);  // the last one

    void Describe(std::int64_t player, game::UserTabData& user);  // what his phone can't know better

    // --- Requests
    Code All(const Caller& caller, const game::PacketBody& request, game::RSFriendAllPacketBody& answer);
    Code Recommend(const Caller& caller, const game::PacketBody& request,
                   game::RSFriendRecommendPacketBody& answer);
    Code Find(const Caller& caller, const game::RQFriendFindPacketBody& request,
              game::RSFriendFindPacketBody& answer);
    Code Request(const Caller& caller, const game::RQBFriendHeartSendPacketody& request,
                 game::PacketBody& answer);
    Code Approve(const Caller& caller, const game::RQBFriendApprovePacketBody& request,
                 game::PacketBody& answer);
    Code Delete(const Caller& caller, const game::RQBFriendDeletePacketBody& request,
                game::PacketBody& answer);
    Code SendHeart(const Caller& caller, const game::RQBFriendHeartSendPacketody& request,
                   game::RSBFriendHeartSendPacketody& answer);
    Code ReceiveHeart(const Caller& caller, const game::RQBFriendHeartSendPacketody& request,
                      game::PacketBody& answer);

  private:
    Code CheckRoom(std::int64_t player, std::int64_t other, bool isSocial);
    bool HasAsked(std::int64_t sender, std::int64_t receiver);
    std::int16_t HeartsToday(std::int64_t player);  // sent
    std::int64_t FindTarget(const game::RQBFriendHeartSendPacketody& request);

    World& mWorld;
    States& mStates;
};

}  // namespace server
