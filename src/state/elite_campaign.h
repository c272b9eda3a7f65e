#pragma once
#include "net/messages/elite_campaign.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_EliteCardsInfo s_eliteCardsInfo;  // number of cards that the player has of each elite map
inline Protocol::Packet_S2C_EliteCardUse s_eliteCardUse;      // rewards from the card that the player has used last
// Rewards of the last automatic attack on an elite map.
inline Protocol::Packet_S2C_EliteInstanceAutoAttack s_eliteAutoAttack;
inline uint8_t s_SuperCampaignSkipState = 0;  // 1 if the player wants to shorten the animation of the cards
// Attacks that the player has left on the first elite map.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id1;
// Attacks that the player has left on the second elite map.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id2;
// Attacks that the player has left on the third elite map.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id3;
// Attacks that the player has left on the fourth elite map.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id4;
// Attacks that the player has left on the fifth elite map.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id5;
// Attacks that the player has left on the elite map that was requested last.
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstanceInfo;

}  // namespace GlobelValue
