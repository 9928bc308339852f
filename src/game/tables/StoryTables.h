#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/core/Enum.h"
#include "game/tables/GameTableManager.h"

namespace game {

// Out covers the screen, In uncovers it, InOut does one after the other.
ENUM(Fade, None, In, Out, InOut)

ENUM(Emotion, None, Idle, Angry, Smile, Sad, Happy, Shock)

ENUM(Direction, None = -1, Left, Right)

// "story.csv"
struct StoryTable {
    Fade fade{};
    Emotion leftEmotion{};
    Emotion rightEmotion{};
    Direction direction{};
    std::int16_t inActing = 0;
    std::int16_t type = 0;
    std::int16_t title = 0;
    int group = 0;
    int index = 0;
    int leftChar = 0;
    int rightChar = 0;
    int script = 0;  // text
    int sound = 0;
    float fadeTime = 0;
    DESCRIBE(StoryTable, engine::NoBase, fade, leftEmotion, rightEmotion, direction, inActing, type, title,
             group, index, leftChar, rightChar, script, sound, fadeTime)
};

// "ova.csv"
struct OvaTable {
    std::int16_t stageLock = 0;
    int index = 0;
    int name = 0;  // text
    std::vector<int> actor;
    float mb_kr = 0;
    float mb_jp = 0;
    std::string thumbnail;
    std::string subtitles;
    std::vector<std::string> kr;
    std::vector<std::string> jp;
    DESCRIBE(OvaTable, engine::NoBase, stageLock, index, name, actor, mb_kr, mb_jp, thumbnail, subtitles, kr,
             jp)
};

namespace GameTableManager {

void LoadStoryTable();
void StroyWrapping();
const engine::OrderedMap<int, RowList<StoryTable>>& GetStoryGroupTable();
const RowList<StoryTable>* GetStoryGroupTable(int index);
inline void LoadCharacterTable() {}

void LoadOvaTable();
RowList<OvaTable> GetOvaTables();
RowList<OvaTable> GetOvaTables(int chrId);  // with this character
Row<OvaTable> GetOvaTableForStageIndex(int stageId);

}  // namespace GameTableManager

}  // namespace game
