#pragma once
#include <map>

#include "app/GameConfig.h"
#include "net/messages/config.h"
#include "net/messages/tavern.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_TavernAttriAdd s_tavernAttriAdd;  // unused
inline Protocol::Packet_S2C_GameConfig s_autoTavernConfig;    // unused
// Points for bonuses that the player can still give to his generals, by attribute.
inline std::map<int32_t, int32_t> s_mapGeneralAttAdd;
// The general who has just learnt something from a guest, and his new bonus.
inline Protocol::Packet_S2C_TavernAllocatePoints s_tavernAllocatePoints;
// Searches and rounds of drinks that the player has used today; the first ones are free.
inline Protocol::Packet_S2C_TavernFreeExpireTime s_tavernFreeExpireTime;
// New guests after the player has bought a round of drinks.
inline Protocol::Packet_S2C_TavernInviteForDrink s_tavernInviteForDrink;
// Guests in the tavern, and the player's talks today.
inline Protocol::Packet_S2C_TavernLoadTavernInfo s_tavernLoadTavernInfo;
// New guests after the player has gone to the tavern of another city.
inline Protocol::Packet_S2C_TavernLookForOtherCity s_tavernLookForOtherCity;
// New guests after the player has asked an immortal to come.
inline Protocol::Packet_S2C_TavernRequestImmortal s_tavernRequestImmortal;
inline Protocol::Packet_S2C_TavernTalkWithNpc s_tavernTalkWithNpc;  // result of the player's last talk with a guest
inline uint8_t g_autoTalking = 0;       // 1 while the player talks automatically to one guest after another
inline int32_t g_autoTalkingCount = 0;  // number of automatic talks that are left
inline Protocol::AutoTavernConfig s_autoTavernConfigInfo;                   // settings of the automatic talks
inline Protocol::Packet_S2C_GeneralTavernAttriAdd s_generaltavernAttriAdd;  // unused

}  // namespace GlobelValue
