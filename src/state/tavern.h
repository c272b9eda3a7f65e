#pragma once
#include <map>

#include "net/messages/config.h"
#include "net/messages/tavern.h"
#include "state/GameConfig.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_TavernAttriAdd s_tavernAttriAdd;  // never read
inline Protocol::Packet_S2C_GameConfig s_autoTavernConfig;    // never read
// Points from the tavern with which the player can still raise attributes of his generals, by attribute.
inline std::map<int32_t, int32_t> s_mapGeneralAttAdd;
// Guests of the tavern can teach the player's generals. This is the general who has learnt last, and his new bonus.
inline Protocol::Packet_S2C_TavernAllocatePoints s_tavernAllocatePoints;
// How often the player has changed the tavern today, and how often he has bought drinks. The first times are free.
inline Protocol::Packet_S2C_TavernFreeExpireTime s_tavernFreeExpireTime;
// The new guests in the tavern after the player has bought a round of drinks.
inline Protocol::Packet_S2C_TavernInviteForDrink s_tavernInviteForDrink;
// The guests in the tavern, and how often the player has talked with guests today.
inline Protocol::Packet_S2C_TavernLoadTavernInfo s_tavernLoadTavernInfo;
// The guests in the tavern of another city, to which the player has gone on.
inline Protocol::Packet_S2C_TavernLookForOtherCity s_tavernLookForOtherCity;
// The new guests in the tavern after the player has asked an immortal to come.
inline Protocol::Packet_S2C_TavernRequestImmortal s_tavernRequestImmortal;
// Result of the player's last talk with a guest of the tavern.
inline Protocol::Packet_S2C_TavernTalkWithNpc s_tavernTalkWithNpc;
// 1 while the game calls guests to the tavern automatically, and talks with the generals among them.
inline uint8_t g_autoTalking = 0;
inline int32_t g_autoTalkingCount = 0;  // number of guests whom the game will still call to the tavern automatically
inline Protocol::AutoTavernConfig s_autoTavernConfigInfo;  // the player's settings for automatic talks in the tavern
inline Protocol::Packet_S2C_GeneralTavernAttriAdd s_generaltavernAttriAdd;  // never read

}  // namespace GlobelValue
