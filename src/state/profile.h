#pragma once
#include "net/CoolDown.h"
#include "net/messages/profile.h"

namespace GlobelValue {

// Reply when the player enters a gift code: 0 in `result` if it is valid, and the gifts.
inline Protocol::Packet_S2C_ExternalAccountGiftPay giftPay;
inline Protocol::Packet_S2C_LoadRankInfo loadRankInfo;  // one page of a ranking of all players
// Special portraits that the player may use for his profile.
inline Protocol::Packet_S2C_LoadMasterHeadPortrait s_loadMasterHeadPortrait;
// Honorary titles that the player holds, and the one that he has chosen to wear.
inline Protocol::Packet_S2C_MasterTitleInfo s_masterTitleInfo;
// Portraits for his profile that the player has bought.
inline Protocol::Packet_S2C_MasterImgBuyList s_maseterheadportraitbought;
// The player confirms his phone number with a code that he gets by text message. This is the time until he can request
// another code.
inline CoolDown s_mobileBindTimeCountBegin;
inline uint32_t s_masterbuyheadportrait = 0;  // never read
// The player's own two numbers beside the ranking on the screen, like his rank and his level.
inline Protocol::Packet_S2C_RankSelfInfo selfRankInfo;
inline Protocol::Packet_S2C_SendMasterImg s_sendMasterImg;  // the portrait that the player has chosen for his profile
// 1 if the player has chosen another portrait, and the map's overlay must still show it.
inline uint8_t s_changeMasterHead = 0;

}  // namespace GlobelValue
