// Functions that the screens of the trials tower, the prison and the rider share.
#pragma once
#include <string>

#include "engine/CCAction.h"
#include "engine/CCDirector.h"
#include "ui/Widgets.h"

namespace Towers {
// Plays an animation. Its frames have this prefix and a number from 1 to `last`, with leading zeros up to this many
// digits.
CCAction* play(const std::string& prefix, size_t digits, int last, float seconds, int step = 1);
void openChat();

// The prison
inline constexpr int TeamSize = 8;
std::string bossArt();  // the first part of the names of the displayed boss's sheet and frames
std::string bossSheet();
void addQuitKey(CCNode* screen);
void addChatAndExit(Widgets& screen, CCMenu* menu, Callback<> leave);
void leavePrison();  // also leaves the team, and opens the world map
}  // namespace Towers
