#pragma once
#include <map>

#include "net/messages/arena.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_AthleticsGetServerTime s_athleticsGetServerTime;
inline bool s_isAthleticsReportSending = false;
inline std::string s_athleticsPlayerReportIdNeedShow;
extern Protocol::Packet_S2C_AthleticsBattleData s_AthleticsBattleData;
extern Protocol::Packet_S2C_AthleticsBattleSaveList s_athleticsBattleSaveList;
extern Protocol::Packet_S2C_AthleticsChallengePlayer s_athleticsChallengePlayer;
extern Protocol::Packet_S2C_AthleticsChangePlayer s_athleticsChangePlayer;
extern Protocol::Packet_S2C_AthleticsExchangeItem s_athleticsExchangeItem;
extern Protocol::Packet_S2C_AthleticsGetExchangedGeneral s_athleticsGetExchangedGeneral;
extern Protocol::Packet_S2C_AthleticsGetIntegral s_athleticsGetIntegral;
extern Protocol::Packet_S2C_AthleticsSave s_athleticsSave;
extern Protocol::Packet_S2C_AthleticsStatus s_athleticsStatus[2];  // of the own server, then across servers
extern Protocol::Packet_S2C_AthleticsViewReward s_athleticsViewReward;
extern Protocol::Packet_S2C_DrawReward s_drawReward;
extern Protocol::Packet_S2C_GetAthleticsConfig s_getAthleticsConfig;
extern Protocol::Packet_S2C_LoadAthleticsInfo s_loadAthleticsInfo;
extern Protocol::Packet_S2C_LoadAthleticsRank s_loadAthleticsRank;
extern Protocol::Packet_S2C_LoadAthleticsRankPlayerInfo s_loadAthleticsRankPlayerInfo;
inline int32_t s_athleticsFixServerTimeDelta = 0;
inline std::map<std::string, std::string> s_athleticsReportIdMap;
inline int32_t s_rewardEndTimestamp = 0;
extern Protocol::Packet_S2C_AthleticsBuyTimes s_AthleticsBuyTimes;
extern Protocol::Packet_S2C_AthleticsBattleResult s_athleticsBattleResult;
extern Protocol::Packet_S2C_AthleticsCoolDown s_athleticsCoolDown;
extern Protocol::Packet_S2C_AthleticsSelfRank s_athleticsSelfRank;
extern Protocol::Packet_S2C_GetAthleticsFightGeneral s_getAthleticsFightGeneral;

}  // namespace GlobelValue
