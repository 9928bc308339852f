#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "game/net/records/EventRecords.h"

namespace server {

// Which events run when: four weeks, then again from the first day. It is worked out from the clock, so
// nothing of it is kept.
class Calendar {
  public:
    std::int64_t now = 0;
    bool isNearTheEnd = false;  // of the stages there are: the race for new ones gives way
    std::string_view wanted;    // an event that runs today, whatever the calendar says

    // Those that run, and those of the next four weeks: a game that is left open doesn't ask again.
    std::vector<game::EventMasterData> Events() const;
    std::vector<game::BannerData> Banners() const;

    static bool IsEvent(std::string_view name);
    static std::string EventNames();  // for those who ask for one

  private:
    std::vector<game::EventMasterData> WithWanted(std::vector<game::EventMasterData> events) const;
};

}  // namespace server
