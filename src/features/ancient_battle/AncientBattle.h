// Functions and constants that the dialogs of the ancient battle share.
#pragma once
#include <map>

#include "net/messages/ancient_battle.h"
#include "state/daily_missions.h"
#include "ui/Widgets.h"

namespace AncientBattle {
constexpr int Stages = 6, TeamSize = 3;
using Tally = std::map<std::string, int32_t>;  // amounts by the name of the reward

inline Protocol::Packet_S2C_CrossInstancePlayerInfo& team() { return G::s_crossInstancePlayerInfo; }
// The player's VIP level multiplies the amounts in his rewards by this factor.
int vipMultiplier();
std::string numberFrame(int number);  // the name of the picture for a number from 1 to 6
// Adds the round badge with the number of a team member.
CCSprite* createTagSprite(CCNode* parent, bool isMe, int number, CCPoint at);
}  // namespace AncientBattle
