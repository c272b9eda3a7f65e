#pragma once
#include <map>

#include "net/messages/ancient_battle.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossInstanceBuyTimes s_crossInstanceBuyTimes;
inline Protocol::Packet_S2C_CrossInstanceBattleResult s_crossInstanceBattleResult;
inline Protocol::Packet_S2C_CrossInstanceBattleResultNotice s_crossInstanceBattleResultNotice;
inline Protocol::Packet_S2C_CrossInstanceBattleReward s_crossInstanceBattleReward;
inline Protocol::Packet_S2C_CrossInstanceLookup s_crossInstanceLookup;
inline Protocol::Packet_S2C_CrossInstanceMatching s_crossInstanceMatching;
inline std::map<std::string, int32_t> s_crossInstancePersonalReward;
inline std::map<std::string, int32_t> s_crossInstanceSpecialReward;
inline std::map<std::string, int32_t> s_crossInstanceTeamReward;
inline Protocol::Packet_S2C_CrossInstanceInfo s_crossInstanceInfo;

}  // namespace GlobelValue
