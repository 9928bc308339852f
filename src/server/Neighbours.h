#pragma once

#include <cstdint>

#include "server/Friends.h"
#include "server/League.h"
#include "server/Mailbox.h"
#include "server/World.h"

namespace server {

// Two dozen who live in the town, so that nobody plays alone. What they have done since somebody asked last
// is worked out from the clock: there are no timers.
class Neighbours {
  public:
    Neighbours(World& world, Friends& friends, League& league, Mailbox& mailbox);

    void Welcome(std::int64_t player);     // who has just come
    void CatchUp(std::int64_t player);     // before he looks at friends, letters or ranks
    void EndSeasons(std::int64_t player);  // prizes that are due, by what each has in the end

  private:
    void MoveIn();
    void Play();
    void Compete(std::int64_t season);
    void AcceptRequests(std::int64_t player);
    void GiveHearts(std::int64_t player);
    void WriteLetter(std::int64_t player);

    World& mWorld;
    Friends& mFriends;
    League& mLeague;
    Mailbox& mMailbox;
};

}  // namespace server
