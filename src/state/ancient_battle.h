#pragma once
#include <map>

#include "net/messages/ancient_battle.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_CrossInstanceBuyTimes s_crossInstanceBuyTimes;
extern Protocol::Packet_S2C_CrossInstanceBattleResult s_crossInstanceBattleResult;
extern Protocol::Packet_S2C_CrossInstanceBattleResultNotice s_crossInstanceBattleResultNotice;
extern Protocol::Packet_S2C_CrossInstanceBattleReward s_crossInstanceBattleReward;
extern Protocol::Packet_S2C_CrossInstanceLookup s_crossInstanceLookup;
extern Protocol::Packet_S2C_CrossInstanceMatching s_crossInstanceMatching;
inline std::map<std::string, int32_t> s_crossInstancePersonalReward;
inline std::map<std::string, int32_t> s_crossInstanceSpecialReward;
inline std::map<std::string, int32_t> s_crossInstanceTeamReward;

}  // namespace GlobelValue
