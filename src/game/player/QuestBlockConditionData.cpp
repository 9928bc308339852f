#include "game/player/QuestBlockConditionData.h"

#include "engine/core/DescribeClasses.h"
#include "game/flow/StageHost.h"

namespace game {
namespace {

const engine::DescribedClasses<QuestBlockConditionData, QuestBlockConditionData::DestoryCount> kClasses;

BlockType CountedAs(BlockType type) {
    return type == BlockType::Rainbow ? BlockType::Special : type;
}

}  // namespace

void QuestBlockConditionData::AddBlockData(int blockTableIndex) {
    const Row<BlockData> block = GameTableManager::GetNullableData<BlockData>(blockTableIndex);
    if (!block) return;
    DestoryCount& count = mBlockData[CountedAs(block->type)][block->baseID];
    ++(StageHost::Get().IsAwarding() ? count.mAwardCount : count.mCount);
}

int QuestBlockConditionData::GetBlockData(int blockIndex) const {
    const Row<BlockData> block = GameTableManager::GetNullableData<BlockData>(blockIndex);
    return block ? GetBlockCount(block->type, block->baseID) : 0;
}

int QuestBlockConditionData::GetBlockCount(BlockType type, int blockBaseIndex) const {
    const BlockCounts* counts = mBlockData.Find(CountedAs(type));
    const DestoryCount* count = counts ? counts->Find(blockBaseIndex) : nullptr;
    return count ? count->mCount : 0;
}

int QuestBlockConditionData::GetCrashBlockCount() const {
    int sum = 0;
    if (const BlockCounts* counts = mBlockData.Find(BlockType::Normal)) {
        for (const auto& [baseId, count] : *counts) sum += count.mCount;
    }
    return sum;
}

}  // namespace game
