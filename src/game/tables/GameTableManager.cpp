#include "game/tables/GameTableManager.h"

#include <algorithm>
#include <vector>

#include "engine/core/Runtime.h"
#include "game/tables/TableFiles.h"

namespace game::GameTableManager {
namespace {

std::vector<AnyTable*> registered;

void Remove(AnyTable& table) {
    table.Clear();
    table.isRegistered = false;
}

}  // namespace

void Register(AnyTable& table) {
    if (table.isRegistered) return;
    if (registered.empty() && engine::Runtime::Exists()) engine::Runtime::Get().AtEnd(&Terminate);
    registered.push_back(&table);
    table.isRegistered = true;
}

void Terminate() {
    for (AnyTable* table : registered) Remove(*table);
    registered.clear();
}

bool IsPatchData(const engine::ClassInfo& record) {
    return std::ranges::none_of(TableFiles::All(), [&record](const TableFile* file) {
        return &file->record == &record && file->IsBuiltIn();
    });
}

void ClearPatchData() {
    std::erase_if(registered, [](AnyTable* table) {
        if (!IsPatchData(table->record)) return false;
        Remove(*table);
        return true;
    });
}

}  // namespace game::GameTableManager
