#pragma once
#include <map>

#include "net/messages/ancient_battle.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossInstanceBuyTimes s_crossInstanceBuyTimes;  // unused
// The player's last battle: the report, and how many stages his team has cleared.
inline Protocol::Packet_S2C_CrossInstanceBattleResult s_crossInstanceBattleResult;
// The last battle of any member of the team.
inline Protocol::Packet_S2C_CrossInstanceBattleResultNotice s_crossInstanceBattleResultNotice;
// The stages of the ancient battle that the player has cleared, with one bit for each.
inline Protocol::Packet_S2C_CrossInstanceBattleReward s_crossInstanceBattleReward;
// The enemies of the stage that the player looks at.
inline Protocol::Packet_S2C_CrossInstanceLookup s_crossInstanceLookup;
// Search for a team: number of players who have been found, and the time at which their battle starts.
inline Protocol::Packet_S2C_CrossInstanceMatching s_crossInstanceMatching;
// Personal rewards that the player has won in the current ancient battle: amounts by name.
inline std::map<std::string, int32_t> s_crossInstancePersonalReward;
// Special rewards that the player has won in the current ancient battle: amounts by name.
inline std::map<std::string, int32_t> s_crossInstanceSpecialReward;
// Team rewards that the player has won in the current ancient battle: amounts by name.
inline std::map<std::string, int32_t> s_crossInstanceTeamReward;
// `isReady` is 1 if the player can return to his ancient battle. `endTime` is the time at which it ends.
inline Protocol::Packet_S2C_CrossInstanceInfo s_crossInstanceInfo;

}  // namespace GlobelValue
