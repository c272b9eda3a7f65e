#pragma once
#include "net/messages/profile.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_ExternalAccountGiftPay giftPay;
extern Protocol::Packet_S2C_LoadRankInfo loadRankInfo;
extern Protocol::Packet_S2C_LoadMasterHeadPortrait s_loadMasterHeadPortrait;
extern Protocol::Packet_S2C_MasterTitleInfo s_masterTitleInfo;
extern Protocol::Packet_S2C_MasterImgBuyList s_maseterheadportraitbought;
inline int32_t s_mobileBindTimeCountBegin = 0;
inline uint32_t s_masterbuyheadportrait = 0;
extern Protocol::Packet_S2C_RankSelfInfo selfRankInfo;

}  // namespace GlobelValue
