// Functions that the screens of the trials tower, the prison and the rider share.
#pragma once
#include <string>

#include "engine/CCAction.h"
#include "engine/CCDirector.h"
#include "ui/Widgets.h"

namespace Towers {
// Plays frames whose names are `prefix` and a number from 1 to `last`. Leading zeros fill the number up to `digits`
// digits.
CCAction* play(const std::string& prefix, size_t digits, int last, float seconds, int step = 1);
void openChat();

// The prison
inline constexpr int TeamSize = 8;
std::string bossArt();  // the names of the displayed boss's sheet and frames begin with this
std::string bossSheet();
void addQuitKey(CCNode* screen);
void addChatAndExit(Widgets& screen, CCMenu* menu, Callback<> leave);
void leavePrison();  // also leaves the team, and opens the world map
}  // namespace Towers
