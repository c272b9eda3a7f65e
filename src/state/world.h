#pragma once
#include "net/messages/world.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_GainWorldResBenefit gainWorldResBenefit;
extern Protocol::Packet_S2C_InvestRes investRes;
extern Protocol::Packet_S2C_LoadResBenefitInfo loadResBenefitInfo;
extern Protocol::Packet_S2C_ResOwnerInfo resOwnerInfo;
extern Protocol::Packet_S2C_WorldAreaInfo worldAreaInfo;
extern Protocol::Packet_S2C_PLunderResTimeAdd s_plunderResTimeAdd;
extern Protocol::Packet_S2C_WorldArea_Opend worldInfos;
extern Protocol::Packet_S2C_CityDoor cityDoor;
extern Protocol::Packet_S2C_ConquerRes conquerRes;
extern Protocol::Packet_S2C_GiveupWorldRes giveUpWorldRes;

}  // namespace GlobelValue
