#include "game/board/boosters/ReplaceBoosterEvent.h"

#include "engine/core/Runtime.h"
#include "game/board/level/Level.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/foundation/GenericExtensions.h"
#include "game/tables/EventTables.h"
#include "game/tables/GameTableManager.h"

namespace game {
namespace {

constexpr int mStartBoosterTableIndex = 1000;

}  // namespace

std::vector<engine::Vector3> ReplaceBoosterEvent::StartBoosterEvent(PuzzleBoard* board, int level) {
    mReplaceBooster = {};
    const auto table = GameTableManager::GetNullableData<EventBoosterTable>(mStartBoosterTableIndex + level);
    const Level* played = board ? board->CurrentLevel() : nullptr;
    if (!table || !played || played->availableColors.empty()) return {};
    return GetReplaceRandom(*board, *table, played->availableColors);
}

std::vector<engine::Vector3> ReplaceBoosterEvent::GetReplaceRandom(
    PuzzleBoard& board, const EventBoosterTable& table, std::span<const BlockColor> availableColors) {
    std::vector<Tile*> candidates = board.CollectTopLayerTilesByColor(availableColors, false);
    ReplaceData data;
    data.replaceCount = 1;
    data.actionId = table.bomb;
    data.isOneEach = true;
    while (!candidates.empty() && static_cast<int>(data.tileIndx.size()) < table.bombCount) {
        Tile* tile = GetRandomItem(candidates, engine::Runtime::Get().random);
        RemoveIfContains(candidates, tile);
        data.tileIndx.push_back(tile->GetCoord());
        AddIfNotContains(data.replaceTypeArray, tile->GetBlockType());
    }
    mReplaceBooster.SetResolveData(board, data, 0);
    return mReplaceBooster.GetReplaceTilePostion();
}

void ReplaceBoosterEvent::Resolve(PuzzleBoard& board, engine::Callback callBack) {
    mReplaceBooster.Resolve(board, std::move(callBack));
}

}  // namespace game
