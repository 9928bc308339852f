#pragma once

#include <string_view>

#include "game/tables/ResourceTables.h"

namespace game {

// Which window class belongs to which row of the window tables. It names all windows of the game, also those
// that nobody has built: opening one of them opens nothing.
class UIResource {
  public:
    static Row<iUIPrefab> GetPrefabData(std::string_view windowClass);
    static std::string_view GetResourceType(int index);  // empty if there is none
};

}  // namespace game
