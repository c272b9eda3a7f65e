#pragma once
#include <map>

#include "net/messages/arena.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AthleticsGetServerTime s_athleticsGetServerTime;
inline bool s_isAthleticsReportSending = false;
inline std::string s_athleticsPlayerReportIdNeedShow;
inline Protocol::Packet_S2C_AthleticsBattleData s_AthleticsBattleData;
inline Protocol::Packet_S2C_AthleticsBattleSaveList s_athleticsBattleSaveList;
inline Protocol::Packet_S2C_AthleticsChallengePlayer s_athleticsChallengePlayer;
inline Protocol::Packet_S2C_AthleticsChangePlayer s_athleticsChangePlayer;
inline Protocol::Packet_S2C_AthleticsGetExchangedGeneral s_athleticsGetExchangedGeneral;
inline Protocol::Packet_S2C_AthleticsGetIntegral s_athleticsGetIntegral;
inline Protocol::Packet_S2C_AthleticsSave s_athleticsSave;
// The arena's status: first on the player's own server, then across servers.
inline Protocol::Packet_S2C_AthleticsStatus s_athleticsStatus[2];
inline Protocol::Packet_S2C_AthleticsViewReward s_athleticsViewReward;
inline Protocol::Packet_S2C_DrawReward s_drawReward;
inline Protocol::Packet_S2C_GetAthleticsConfig s_getAthleticsConfig;
inline Protocol::Packet_S2C_LoadAthleticsInfo s_loadAthleticsInfo;
inline Protocol::Packet_S2C_LoadAthleticsRank s_loadAthleticsRank;
inline Protocol::Packet_S2C_LoadAthleticsRankPlayerInfo s_loadAthleticsRankPlayerInfo;
inline int32_t s_athleticsFixServerTimeDelta = 0;
inline std::map<std::string, std::string> s_athleticsReportIdMap;
inline int32_t s_rewardEndTimestamp = 0;
inline Protocol::Packet_S2C_AthleticsBuyTimes s_AthleticsBuyTimes;
inline Protocol::Packet_S2C_AthleticsBattleResult s_athleticsBattleResult;
inline Protocol::Packet_S2C_AthleticsCoolDown s_athleticsCoolDown;
inline Protocol::Packet_S2C_AthleticsSelfRank s_athleticsSelfRank;
inline Protocol::Packet_S2C_GetAthleticsFightGeneral s_getAthleticsFightGeneral;

}  // namespace GlobelValue
