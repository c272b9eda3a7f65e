#pragma once
#include "net/messages/world.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_GainWorldResBenefit gainWorldResBenefit;
inline Protocol::Packet_S2C_InvestRes investRes;
inline Protocol::Packet_S2C_LoadResBenefitInfo loadResBenefitInfo;
inline Protocol::Packet_S2C_ResOwnerInfo resOwnerInfo;
inline Protocol::Packet_S2C_WorldAreaInfo worldAreaInfo;
inline Protocol::Packet_S2C_PLunderResTimeAdd s_plunderResTimeAdd;
inline Protocol::Packet_S2C_WorldArea_Opend worldInfos;
inline Protocol::Packet_S2C_CityDoor cityDoor;
inline Protocol::Packet_S2C_ConquerRes conquerRes;
inline Protocol::Packet_S2C_GiveupWorldRes giveUpWorldRes;

}  // namespace GlobelValue
