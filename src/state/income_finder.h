#pragma once
#include "net/messages/ancient_city.h"
#include "net/messages/campaign.h"
#include "net/messages/city.h"
#include "net/messages/family.h"
#include "net/messages/jars.h"
#include "net/messages/sea.h"
#include "net/messages/tasks.h"
#include "net/messages/world_war.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id2;
extern Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id3;
extern Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id4;
inline int32_t s_findInfoState[13] = {};  // 1: the entry is switched on
extern Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id1;
extern Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstaceInfo_id5;
inline bool s_findInfoShowState[12] = {};
extern Protocol::Packet_S2C_LoadDayTask dayTask;
extern Protocol::Packet_S2C_PlayJarInfo jarInfo;
extern Protocol::Packet_S2C_EliteInstanceInfo s_eliteInstanceInfo;
extern Protocol::Packet_S2C_EnterAncientCity s_enterAncientCity;
extern Protocol::Packet_S2C_LoadCollectionInfo collectionInfo;
extern Protocol::Packet_S2C_SeaTradeLoadSelfInfo tradeLoadSelfInfo;
extern Protocol::Packet_S2C_WorldCityPlayerInfo s_worldCityPlayerInfo;
extern Protocol::Packet_S2C_BosomFriendInfo bosomFriendInfo;

bool getInComeFindState(int32_t entry);
void setInComeFindState(int32_t entry);
bool getInComeFindNeedShow();

}  // namespace GlobelValue
