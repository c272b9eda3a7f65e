#pragma once
#include "net/messages/unread.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AncientCityMove s_ancientCityMove;                      // unused
inline Protocol::Packet_S2C_AncientCityQuestTimes s_ancientCityQuestTimes;          // unused
inline Protocol::Packet_S2C_DetourAncientCity s_detourAncientCity;                  // unused
inline Protocol::Packet_S2C_ExchangeSuperSkillReward s_exchangeSuperSkillReward;    // unused
inline Protocol::Packet_S2C_InstanceRefreshTime s_instanceRefreshTime;              // unused
inline Protocol::Packet_S2C_SendBuyMilitoryOrderTimes s_sendBuyMilitoryOrderTimes;  // unused

}  // namespace GlobelValue
