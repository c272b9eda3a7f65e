// Looks up data of the arena, the city battle league, and the world bosses.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::vector<CCXMLData> getAllArenaShopItem();
int getArenaRewardRank(int rank);

// The league's rewards for a rank, and the player's class for his points. A class has a name and rewards of its own.
// There is no result for rank 0, or above the limits in the table.
CCXMLData getRankRwardTornament(int rank);
std::vector<CCXMLData> getRwardByRankRwardTornament(int rank);
CCXMLData gettegralRwardTournament(int points);
std::vector<CCXMLData> getRwardByIntegralRwardTournament(int points);
int gettoplimitByByIntegralRwardTournament(int points);
std::string getNameByIntegralRwardTournament(int points);

CCXMLData getWorldBossCfByIdent(int bossId);
std::string getWorldBossNameByIdent(int bossId);
std::vector<CCXMLData> getWorldBossRewardByIdent(int rank);
CCXMLData getWorldBossAchieveRewadByIdent(int id);  // -1 returns the whole table
}  // namespace CCDataTools
