#pragma once

#include <string_view>

#include "game/tables/ResourceTables.h"

namespace game {

// Which row of the window tables belongs to a window's class: the one whose template is called like it.
class UIResource {
  public:
    static Row<iUIPrefab> GetPrefabData(std::string_view windowClass);
    static std::string_view GetResourceType(int index);  // a window's class; empty if there is none
};

}  // namespace game
