#pragma once
#include "net/messages/elite_campaign.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_EliteCardsInfo s_eliteCardsInfo;
inline Protocol::Packet_S2C_EliteCardUse s_eliteCardUse;
inline Protocol::Packet_S2C_EliteInstanceAutoAttack s_eliteAutoAttack;
inline uint8_t s_SuperCampaignSkipState = 0;
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id1;
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id2;
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id3;
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id4;
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id5;
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstanceInfo;

}  // namespace GlobelValue
