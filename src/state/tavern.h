#pragma once
#include <map>

#include "app/GameConfig.h"
#include "net/messages/config.h"
#include "net/messages/tavern.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_TavernAttriAdd s_tavernAttriAdd;
extern Protocol::Packet_S2C_GameConfig s_autoTavernConfig;
inline std::map<int32_t, int32_t> s_mapGeneralAttAdd;
extern Protocol::Packet_S2C_TavernAllocatePoints s_tavernAllocatePoints;
extern Protocol::Packet_S2C_TavernFreeExpireTime s_tavernFreeExpireTime;
extern Protocol::Packet_S2C_TavernInviteForDrink s_tavernInviteForDrink;
extern Protocol::Packet_S2C_TavernLoadTavernInfo s_tavernLoadTavernInfo;
extern Protocol::Packet_S2C_TavernLookForOtherCity s_tavernLookForOtherCity;
extern Protocol::Packet_S2C_TavernRequestImmortal s_tavernRequestImmortal;
extern Protocol::Packet_S2C_TavernTalkWithNpc s_tavernTalkWithNpc;
inline uint8_t g_autoTalking = 0;
inline int32_t g_autoTalkingCount = 0;
extern Protocol::AutoTavernConfig s_autoTavernConfigInfo;
extern Protocol::Packet_S2C_GeneralTavernAttriAdd s_generaltavernAttriAdd;

}  // namespace GlobelValue
