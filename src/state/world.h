#pragma once
#include "net/messages/world.h"

namespace GlobelValue {

// Reply when the player claims his income from a city: 0 in `result` if accepted.
inline Protocol::Packet_S2C_GainWorldResBenefit gainWorldResBenefit;
inline Protocol::Packet_S2C_InvestRes investRes;  // rewards for the player's last investment in a city
// Number of times that the player has claimed income from a city.
inline Protocol::Packet_S2C_LoadResBenefitInfo loadResBenefitInfo;
inline Protocol::Packet_S2C_ResOwnerInfo resOwnerInfo;  // owner of the field that the player has touched
// Details of the city that the player has touched on the world map.
inline Protocol::Packet_S2C_WorldAreaInfo worldAreaInfo;
// Time by which the player has extended his hold on a field, for gold.
inline Protocol::Packet_S2C_PLunderResTimeAdd s_plunderResTimeAdd;
inline Protocol::Packet_S2C_WorldArea_Opend worldInfos;  // cities of the world map, and the countries that hold them
// Reply when the player opens or closes the gate of his legion's city: 0 if accepted.
inline Protocol::Packet_S2C_CityDoor cityDoor;
// Reply when the player makes another player his vassal: 1 if accepted.
inline Protocol::Packet_S2C_ConquerRes conquerRes;
inline Protocol::Packet_S2C_GiveupWorldRes giveUpWorldRes;  // unused

}  // namespace GlobelValue
