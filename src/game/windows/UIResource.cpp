#include "game/windows/UIResource.h"

#include "engine/core/Describe.h"

namespace game {
namespace {

// "ui/prefabs/friends/UIWindowMail.prefab" is the window UIWindowMail.
std::string_view ClassOfFile(std::string_view path) {
    path.remove_prefix(path.find_last_of('/') + 1);
    return path.substr(0, path.find('.'));
}

template <class Table>
Row<iUIPrefab> FindWindow(std::string_view windowClass) {
    for (const auto& [index, row] : GameTableManager::RowsOf<Table>()) {
        if (ClassOfFile(row->GetPath()) == windowClass) return row;
    }
    return nullptr;
}

}  // namespace

Row<iUIPrefab> UIResource::GetPrefabData(std::string_view windowClass) {
    const Row<iUIPrefab> builtIn = FindWindow<ResourceUIPrefabTable>(windowClass);
    return builtIn ? builtIn : FindWindow<UIPrefabTable>(windowClass);
}

std::string_view UIResource::GetResourceType(int index) {
    const Row<iUIPrefab> row = GameTableManager::GetPrefabData(index);
    return row ? ClassOfFile(row->GetPath()) : std::string_view();
}

}  // namespace game
