#pragma once
#include "net/CoolDown.h"
#include "net/messages/profile.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ExternalAccountGiftPay giftPay;  // reply to a gift code: what it has brought
inline Protocol::Packet_S2C_LoadRankInfo loadRankInfo;       // one page of a ranking of all players
// Special portraits that the player may use.
inline Protocol::Packet_S2C_LoadMasterHeadPortrait s_loadMasterHeadPortrait;
// Titles that the player holds, and the one that he wears.
inline Protocol::Packet_S2C_MasterTitleInfo s_masterTitleInfo;
inline Protocol::Packet_S2C_MasterImgBuyList s_maseterheadportraitbought;  // portraits that the player has bought
inline CoolDown s_mobileBindTimeCountBegin;   // time until the player can request another code by text message
inline uint32_t s_masterbuyheadportrait = 0;  // unused
inline Protocol::Packet_S2C_RankSelfInfo selfRankInfo;  // the player's own two figures in the ranking that he looks at
inline Protocol::Packet_S2C_SendMasterImg s_sendMasterImg;  // the portrait that the player uses
inline uint8_t s_changeMasterHead = 0;                      // 1 if the overlay must show a new portrait of the player

}  // namespace GlobelValue
