#pragma once
#include <map>

#include "net/messages/ancient_battle.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossInstanceBuyTimes s_crossInstanceBuyTimes;  // never read
// Ancient battle: the player's last fight. It has the id of its report, and the number of stages that his team has
// cleared.
inline Protocol::Packet_S2C_CrossInstanceBattleResult s_crossInstanceBattleResult;
// Ancient battle: the last fight of any member of the player's team.
inline Protocol::Packet_S2C_CrossInstanceBattleResultNotice s_crossInstanceBattleResultNotice;
// Ancient battle: the stages that the player's team has cleared, with one bit for each.
inline Protocol::Packet_S2C_CrossInstanceBattleReward s_crossInstanceBattleReward;
// Ancient battle: the enemies of the stage that the player has opened.
inline Protocol::Packet_S2C_CrossInstanceLookup s_crossInstanceLookup;
// Ancient battle: the search for a team. It has the number of players who have been found, and the time at which their
// battle starts.
inline Protocol::Packet_S2C_CrossInstanceMatching s_crossInstanceMatching;
// The player's rewards for his own victories in the current ancient battle: the amount of each reward, by its name.
inline std::map<std::string, int32_t> s_crossInstancePersonalReward;
// The player's special rewards in the current ancient battle: the amount of each reward, by its name.
inline std::map<std::string, int32_t> s_crossInstanceSpecialReward;
// The player's rewards for the success of his team in the current ancient battle: the amount of each reward, by its
// name.
inline std::map<std::string, int32_t> s_crossInstanceTeamReward;
// `isReady` is 1 if the player can return to his ancient battle. `endTime` is the time at which the battle ends.
inline Protocol::Packet_S2C_CrossInstanceInfo s_crossInstanceInfo;

}  // namespace GlobelValue
