// What the screens of the trials tower, the prison and the rider share.
#pragma once
#include <string>

#include "engine/CCAction.h"
#include "engine/CCDirector.h"
#include "ui/Widgets.h"

namespace Towers {
// Plays the frames that are named by a prefix and a number of so many digits, from 1 to `last`.
CCAction* play(const std::string& prefix, size_t digits, int last, float seconds, int step = 1);
void openChat();

// The prison
inline constexpr int TeamSize = 8;
std::string bossArt();  // of the boss whom the player looks at: how the names of his sheet and frames begin
std::string bossSheet();
bool isPlayer(const std::string& name, const std::string& serverId);
void addQuitKey(CCNode* screen);
void addChatAndExit(Widgets& screen, CCMenu* menu, Callback<> leave);
void leavePrison();  // and any team, for the world's map
}  // namespace Towers
