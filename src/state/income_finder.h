#pragma once
#include "net/messages/ancient_city.h"
#include "net/messages/campaign.h"
#include "net/messages/city.h"
#include "net/messages/daily_tasks.h"
#include "net/messages/family.h"
#include "net/messages/mini_games.h"
#include "net/messages/sea_trade.h"
#include "net/messages/war_fight.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id2;
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id3;
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id4;
inline int32_t s_findInfoState[13] = {};  // 1 after the server has sent the numbers for this entry
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id1;
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id5;
inline bool s_findInfoShowState[12] = {};
inline Protocol::Packet_S2C_LoadDayTask dayTask;
inline Protocol::Packet_S2C_PlayJarInfo jarInfo;
inline Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstanceInfo;
inline Protocol::Packet_S2C_EnterAncientCity s_enterAncientCity;
inline Protocol::Packet_S2C_LoadCollectionInfo collectionInfo;
inline Protocol::Packet_S2C_SeaTradeLoadSelfInfo tradeLoadSelfInfo;
inline Protocol::Packet_S2C_WorldCityPlayerInfo s_worldCityPlayerInfo;
inline Protocol::Packet_S2C_BosomFriendInfo bosomFriendInfo;

bool getInComeFindState(int32_t entry);
void setInComeFindState(int32_t entry);
bool getInComeFindNeedShow();

}  // namespace GlobelValue
