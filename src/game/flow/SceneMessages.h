#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Enum.h"
#include "game/flow/GameSceneType.h"
#include "game/flow/IMessage.h"
#include "game/foundation/Event.h"

namespace game {

// What the current scene lets the player do. Once it has ended it stays so until it is entered again.
ENUM(PlayStateType, Idle, Pause, Resume, Suspend, End)
ENUM(PlayStateParam, Default)

// For those who want to hear of it.
struct PlayStateBrodCast : Event<PlayStateType, PlayStateParam> {};

struct ChangeSceneMsg : IMessage {
    GameSceneType sceneType = GameSceneType::None;
};

struct ChangePlayStateMsg : IMessage {
    explicit ChangePlayStateMsg(PlayStateType state, PlayStateParam param = PlayStateParam::Default)
        : stateType(state), stateParam(param) {}

    PlayStateType stateType;
    PlayStateParam stateParam;
};

// Signed in; the server's answer came at this time of its clock.
struct LoginPlayMsg : IMessage {
    std::int16_t loginType = 0;
    std::string userId;
    std::int64_t serverTime = 0;
};

// The platform has signed the player in; scenes with a window for that take it.
struct FirebaseSigninCallback : IMessage {};

struct ErrorConnect : IMessage {
    std::int32_t code = 0;
};

}  // namespace game
