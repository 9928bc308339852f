#pragma once

#include "engine/core/Math.h"
#include "game/foundation/Event.h"

namespace game {

class Level;

// What a board tells those who listen: board.GetEvent<LevelRearrangePostEvent>()->AddListener<…>(*this)
template <class... Arguments>
using BoardEvent = Event<Arguments...>;

struct LevelLoadedEvent : BoardEvent<Level&> {};
struct LevelLayerLoadedEvent : BoardEvent<Level&> {};  // before the spawners are made

// The board begins to move, and has come to rest; whether it follows a move of the player.
struct LevelRearrangeStartEvent : BoardEvent<bool> {};
struct LevelRearrangeEndEvent : BoardEvent<bool> {};
struct LevelRearrangePostEvent : BoardEvent<bool> {};  // only while the game goes on: what acts once a turn

struct BoardPhaseStarted : BoardEvent<int> {};  // phase, from 1
struct BoardPhaseEnd : BoardEvent<> {};

struct CameraShakeEventData {
    int numOfShakes = 0;
    float distance = 0;
    float speed = 0;
    engine::Vector3 shakeAmount;
};
struct CameraShakeEvent : BoardEvent<const CameraShakeEventData&> {};  // PuzzleCamera shakes by its own table

}  // namespace game
