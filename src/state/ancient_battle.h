#pragma once
#include <map>

#include "net/messages/ancient_battle.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossInstanceBuyTimes s_crossInstanceBuyTimes;  // unused
// The player's last battle: the report, and how many stages his team has cleared.
inline Protocol::Packet_S2C_CrossInstanceBattleResult s_crossInstanceBattleResult;
// The last battle of any member of the team.
inline Protocol::Packet_S2C_CrossInstanceBattleResultNotice s_crossInstanceBattleResultNotice;
// The stages that the player has cleared, with one bit for each.
inline Protocol::Packet_S2C_CrossInstanceBattleReward s_crossInstanceBattleReward;
// The enemies of the stage that the player looks at.
inline Protocol::Packet_S2C_CrossInstanceLookup s_crossInstanceLookup;
// Number of players in the new team, and the start of its battle.
inline Protocol::Packet_S2C_CrossInstanceMatching s_crossInstanceMatching;
// The player's own rewards from this battle: amounts by name.
inline std::map<std::string, int32_t> s_crossInstancePersonalReward;
// The special rewards from this battle: amounts by name.
inline std::map<std::string, int32_t> s_crossInstanceSpecialReward;
// The team's rewards from this battle: amounts by name.
inline std::map<std::string, int32_t> s_crossInstanceTeamReward;
// 1 in `isReady` if the player can return to his battle, and the time at which it ends.
inline Protocol::Packet_S2C_CrossInstanceInfo s_crossInstanceInfo;

}  // namespace GlobelValue
