#pragma once
#include "net/messages/unread.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_AncientCityMove s_ancientCityMove;
extern Protocol::Packet_S2C_AncientCityQuestTimes s_ancientCityQuestTimes;
extern Protocol::Packet_S2C_DetourAncientCity s_detourAncientCity;
extern Protocol::Packet_S2C_ExchangeSuperSkillReward s_exchangeSuperSkillReward;
extern Protocol::Packet_S2C_InstanceRefreshTime s_instanceRefreshTime;
extern Protocol::Packet_S2C_SendBuyMilitoryOrderTimes s_sendBuyMilitoryOrderTimes;

}  // namespace GlobelValue
