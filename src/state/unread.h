#pragma once
#include "net/messages/unread.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AncientCityMove s_ancientCityMove;
inline Protocol::Packet_S2C_AncientCityQuestTimes s_ancientCityQuestTimes;
inline Protocol::Packet_S2C_DetourAncientCity s_detourAncientCity;
inline Protocol::Packet_S2C_ExchangeSuperSkillReward s_exchangeSuperSkillReward;
inline Protocol::Packet_S2C_InstanceRefreshTime s_instanceRefreshTime;
inline Protocol::Packet_S2C_SendBuyMilitoryOrderTimes s_sendBuyMilitoryOrderTimes;

}  // namespace GlobelValue
