// What ranks and points bring in the arena, the tournament and the fight against the world's bosses.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::vector<CCXMLData> getAllArenaShopItem();
int getArenaRewardRank(int rank);

// The tournament's rewards for a rank and for points. Beyond the last there is nothing.
CCXMLData getRankRwardTornament(int rank);
std::vector<CCXMLData> getRwardByRankRwardTornament(int rank);
CCXMLData gettegralRwardTournament(int points);
std::vector<CCXMLData> getRwardByIntegralRwardTournament(int points);
int gettoplimitByByIntegralRwardTournament(int points);
std::string getNameByIntegralRwardTournament(int points);

int getWorldBossState();  // by the server's clock: 0 closed, 1 open, 3 in the last minutes of the day
CCXMLData getWorldBossCfByIdent(int bossId);
std::string getWorldBossNameByIdent(int bossId);
std::vector<CCXMLData> getWorldBossRewardByIdent(int rank);
CCXMLData getWorldBossAchieveRewadByIdent(int id);  // -1 for the whole table
bool judgeIsGetAchieveRewardByIdent(int id);        // has the player taken it
}  // namespace CCDataTools
