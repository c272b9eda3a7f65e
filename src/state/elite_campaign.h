#pragma once
#include "net/messages/elite_campaign.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_EliteCardsInfo s_eliteCardsInfo;
inline Protocol::Packet_S2C_EliteCardUse s_eliteCardUse;
inline Protocol::Packet_S2C_EliteInstanceAutoAttack s_eliteAutoAttack;
inline uint8_t s_SuperCampaignSkipState = 0;

}  // namespace GlobelValue
