#pragma once
#include <map>

#include "net/messages/arena.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AthleticsGetServerTime s_athleticsGetServerTime;  // unused
// True while the player shares an arena battle in the chat. `sendReportChat` then also shares the duel with which
// the battle began.
inline bool s_isAthleticsReportSending = false;
inline std::string s_athleticsPlayerReportIdNeedShow;                   // unused
inline Protocol::Packet_S2C_AthleticsBattleData s_AthleticsBattleData;  // the battle that the player has just fought
// The battles that the arena lists under "top three".
inline Protocol::Packet_S2C_AthleticsBattleSaveList s_athleticsBattleSaveList;
inline Protocol::Packet_S2C_AthleticsChallengePlayer s_athleticsChallengePlayer;  // reply to the player's challenge
inline Protocol::Packet_S2C_AthleticsChangePlayer s_athleticsChangePlayer;        // three new opponents to choose from
// Ids of the generals that the player has bought in the arena's shop.
inline Protocol::Packet_S2C_AthleticsGetExchangedGeneral s_athleticsGetExchangedGeneral;
// The player's points for the arena's shop, and his purchases today.
inline Protocol::Packet_S2C_AthleticsGetIntegral s_athleticsGetIntegral;
inline Protocol::Packet_S2C_AthleticsSave s_athleticsSave;  // the general whom the player has chosen to defend his rank
// Status of the two arenas. The first is the one on the player's own server, the second the one across servers.
inline Protocol::Packet_S2C_AthleticsStatus s_athleticsStatus[2];
inline Protocol::Packet_S2C_AthleticsViewReward s_athleticsViewReward;  // the rewards for all ranks, as text
// Reply when the player claims the reward for his rank: 0 if he has got none.
inline Protocol::Packet_S2C_DrawReward s_drawReward;
inline Protocol::Packet_S2C_GetAthleticsConfig s_getAthleticsConfig;  // rewards and points for each rank, as JSON
inline Protocol::Packet_S2C_LoadAthleticsInfo s_loadAthleticsInfo;  // the player's rank, points, battles and opponents
inline Protocol::Packet_S2C_LoadAthleticsRank s_loadAthleticsRank;  // one page of the ranking
// Rank, general and formation of the player who was looked up last.
inline Protocol::Packet_S2C_LoadAthleticsRankPlayerInfo s_loadAthleticsRankPlayerInfo;
inline int32_t s_athleticsFixServerTimeDelta = 0;  // server time minus local time in seconds, for the arena
// Many arena battles begin with a duel. This is the id of the duel's report, by the id of the battle's report.
inline std::map<std::string, std::string> s_athleticsReportIdMap;
inline int32_t s_rewardEndTimestamp = 0;  // server time of the next handout of rewards, daily at 21:30
inline Protocol::Packet_S2C_AthleticsBuyTimes s_AthleticsBuyTimes;          // reply to the purchase of another battle
inline Protocol::Packet_S2C_AthleticsBattleResult s_athleticsBattleResult;  // unused
// Reply when the player pays to end his cool-down: the time at which he can fight again.
inline Protocol::Packet_S2C_AthleticsCoolDown s_athleticsCoolDown;
inline Protocol::Packet_S2C_AthleticsSelfRank s_athleticsSelfRank;                // unused
inline Protocol::Packet_S2C_GetAthleticsFightGeneral s_getAthleticsFightGeneral;  // unused

}  // namespace GlobelValue
