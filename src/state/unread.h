#pragma once
#include "net/messages/unread.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AncientCityMove s_ancientCityMove;                      // never read
inline Protocol::Packet_S2C_AncientCityQuestTimes s_ancientCityQuestTimes;          // never read
inline Protocol::Packet_S2C_DetourAncientCity s_detourAncientCity;                  // never read
inline Protocol::Packet_S2C_ExchangeSuperSkillReward s_exchangeSuperSkillReward;    // never read
inline Protocol::Packet_S2C_InstanceRefreshTime s_instanceRefreshTime;              // never read
inline Protocol::Packet_S2C_SendBuyMilitoryOrderTimes s_sendBuyMilitoryOrderTimes;  // never read

}  // namespace GlobelValue
