#pragma once
#include "net/messages/elite_campaign.h"

namespace GlobelValue {

// The player can win cards on elite maps. This is how many cards he has from each map.
inline Protocol::Packet_S2C_EliteCardsInfo s_eliteCardsInfo;
// Rewards from the card of an elite map that the player has used last.
inline Protocol::Packet_S2C_EliteCardUse s_eliteCardUse;
// The player can let attacks on elite maps run by themselves. These are the rewards of the last one.
inline Protocol::Packet_S2C_EliteInstanceAutoAttack s_eliteAutoAttack;
// 1 if the player wants a shorter animation when he uses the card of an elite map.
inline uint8_t s_SuperCampaignSkipState = 0;
// How many attacks the player has left on the first elite map.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id1;
// How many attacks the player has left on the second elite map.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id2;
// How many attacks the player has left on the third elite map.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id3;
// How many attacks the player has left on the fourth elite map.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id4;
// How many attacks the player has left on the fifth elite map.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id5;
// How many attacks the player has left on one elite map: the one whose data the game has requested last.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstanceInfo;

}  // namespace GlobelValue
