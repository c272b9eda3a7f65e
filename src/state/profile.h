#pragma once
#include "net/messages/profile.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ExternalAccountGiftPay giftPay;
inline Protocol::Packet_S2C_LoadRankInfo loadRankInfo;
inline Protocol::Packet_S2C_LoadMasterHeadPortrait s_loadMasterHeadPortrait;
inline Protocol::Packet_S2C_MasterTitleInfo s_masterTitleInfo;
inline Protocol::Packet_S2C_MasterImgBuyList s_maseterheadportraitbought;
inline int32_t s_mobileBindTimeCountBegin = 0;
inline uint32_t s_masterbuyheadportrait = 0;
inline Protocol::Packet_S2C_RankSelfInfo selfRankInfo;

}  // namespace GlobelValue
