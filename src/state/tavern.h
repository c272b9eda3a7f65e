#pragma once
#include <map>

#include "app/GameConfig.h"
#include "net/messages/config.h"
#include "net/messages/tavern.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_TavernAttriAdd s_tavernAttriAdd;
inline Protocol::Packet_S2C_GameConfig s_autoTavernConfig;
inline std::map<int32_t, int32_t> s_mapGeneralAttAdd;
inline Protocol::Packet_S2C_TavernAllocatePoints s_tavernAllocatePoints;
inline Protocol::Packet_S2C_TavernFreeExpireTime s_tavernFreeExpireTime;
inline Protocol::Packet_S2C_TavernInviteForDrink s_tavernInviteForDrink;
inline Protocol::Packet_S2C_TavernLoadTavernInfo s_tavernLoadTavernInfo;
inline Protocol::Packet_S2C_TavernLookForOtherCity s_tavernLookForOtherCity;
inline Protocol::Packet_S2C_TavernRequestImmortal s_tavernRequestImmortal;
inline Protocol::Packet_S2C_TavernTalkWithNpc s_tavernTalkWithNpc;
inline uint8_t g_autoTalking = 0;
inline int32_t g_autoTalkingCount = 0;
inline Protocol::AutoTavernConfig s_autoTavernConfigInfo;
inline Protocol::Packet_S2C_GeneralTavernAttriAdd s_generaltavernAttriAdd;

}  // namespace GlobelValue
