#pragma once

#include <string>

#include "engine/core/Function.h"
#include "game/windows/UIBaseDialogWindow.h"

// What the game server's answers mean, in words.

namespace game {

namespace UIUtils {

using DialogAnswer = engine::Function<void(DialogButtonClickType)>;

// False: there is nothing to say. The callback has been called then.
bool WebErrPopup(int errCode, DialogAnswer callback, bool isSystemMsg);
void ErrPopup(std::string msg, engine::Callback callback);  // no message: calls back at once
bool LackErrorCheck(int errCode);  // something ran out: says so and leads to the shop
void StageErrorPopup(int code, DialogAnswer callback);
void SpecialStageStartErrorPopup(int code);

void ShowNetworkError(bool onlyOne = false);  // onlyOne: not while another one is open
bool CheckServer();  // false: whoever is offline or not signed in gets no answer; says so
bool CheckAnswer(
    int code);  // false: none came, or the server has failed; says so unless he has just been told

}  // namespace UIUtils
}  // namespace game
