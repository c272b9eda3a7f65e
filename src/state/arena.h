#pragma once
#include <map>

#include "net/messages/arena.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AthleticsGetServerTime s_athleticsGetServerTime;  // never read
// True while the player shares an arena battle in the chat. `sendReportChat` then also shares the duel with which
// the battle began.
inline bool s_isAthleticsReportSending = false;
inline std::string s_athleticsPlayerReportIdNeedShow;                   // unused
inline Protocol::Packet_S2C_AthleticsBattleData s_AthleticsBattleData;  // the last arena battle of the player
// Arena battles that the arena lists under "top three".
inline Protocol::Packet_S2C_AthleticsBattleSaveList s_athleticsBattleSaveList;
// Reply when the player challenges somebody in the arena. `usedTimes` is higher than before if the battle has taken
// place.
inline Protocol::Packet_S2C_AthleticsChallengePlayer s_athleticsChallengePlayer;
// The three new opponents whom the arena offers when the player asks for others.
inline Protocol::Packet_S2C_AthleticsChangePlayer s_athleticsChangePlayer;
// Ids of the generals that the player has already got from the arena's shop.
inline Protocol::Packet_S2C_AthleticsGetExchangedGeneral s_athleticsGetExchangedGeneral;
// The player's points for the arena's shop, and how often he has bought something there today.
inline Protocol::Packet_S2C_AthleticsGetIntegral s_athleticsGetIntegral;
// The general whom the player has chosen to defend his rank in the arena.
inline Protocol::Packet_S2C_AthleticsSave s_athleticsSave;
// The two arenas: the first is on the player's own server, the second is for all servers. `flag` is 0 while the arena
// is open. Both count as closed until the server sends their status.
inline Protocol::Packet_S2C_AthleticsStatus s_athleticsStatus[2] = {{0, 1, {}}, {0, 1, {}}};
inline Protocol::Packet_S2C_AthleticsViewReward s_athleticsViewReward;  // the arena's rewards for all ranks, as text
// Reply when the player claims the reward for his rank in the arena: 0 in `result` if he has got nothing.
inline Protocol::Packet_S2C_DrawReward s_drawReward;
// The arena's rewards and points for each rank, as JSON.
inline Protocol::Packet_S2C_GetAthleticsConfig s_getAthleticsConfig;
// The player in the arena: his rank, his points, his last battles, and the opponents whom he can challenge.
inline Protocol::Packet_S2C_LoadAthleticsInfo s_loadAthleticsInfo;
inline Protocol::Packet_S2C_LoadAthleticsRank s_loadAthleticsRank;  // one page of the arena's ranking
// Arena: rank, general and formation of the player whose details were requested last.
inline Protocol::Packet_S2C_LoadAthleticsRankPlayerInfo s_loadAthleticsRankPlayerInfo;
// Clock of the arena's server: its time minus the local time, in seconds.
inline int32_t s_athleticsFixServerTimeDelta = 0;
// Many arena battles begin with a duel. Maps the id of each battle's report to the id of the duel's report.
inline std::map<std::string, std::string> s_athleticsReportIdMap;
// Time at which the arena gives out its next rewards. It does so daily at 21:30.
inline int32_t s_rewardEndTimestamp = 0;
// Reply when the player buys another arena battle: how many of today's battles he has used, and when he can fight
// again.
inline Protocol::Packet_S2C_AthleticsBuyTimes s_AthleticsBuyTimes;
inline Protocol::Packet_S2C_AthleticsBattleResult s_athleticsBattleResult;  // never read
// Reply when the player pays to end his cool-down in the arena: the time at which he can fight again.
inline Protocol::Packet_S2C_AthleticsCoolDown s_athleticsCoolDown;
inline Protocol::Packet_S2C_AthleticsSelfRank s_athleticsSelfRank;                // never read
inline Protocol::Packet_S2C_GetAthleticsFightGeneral s_getAthleticsFightGeneral;  // never read

}  // namespace GlobelValue
