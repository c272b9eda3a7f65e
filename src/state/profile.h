#pragma once
#include "net/CoolDown.h"
#include "net/messages/profile.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ExternalAccountGiftPay giftPay;
inline Protocol::Packet_S2C_LoadRankInfo loadRankInfo;
inline Protocol::Packet_S2C_LoadMasterHeadPortrait s_loadMasterHeadPortrait;
inline Protocol::Packet_S2C_MasterTitleInfo s_masterTitleInfo;
inline Protocol::Packet_S2C_MasterImgBuyList s_maseterheadportraitbought;
inline CoolDown s_mobileBindTimeCountBegin;
inline uint32_t s_masterbuyheadportrait = 0;
inline Protocol::Packet_S2C_RankSelfInfo selfRankInfo;
inline Protocol::Packet_S2C_SendMasterImg s_sendMasterImg;
inline uint8_t s_changeMasterHead = 0;

}  // namespace GlobelValue
