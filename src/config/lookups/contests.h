// Rewards for ranks and points in the arena, in the league, and in the fight against the world's bosses.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::vector<CCXMLData> getAllArenaShopItem();
int getArenaRewardRank(int rank);

// The league's rewards for a rank or for points. Empty if the rank or the points exceed the limits in the table.
CCXMLData getRankRwardTornament(int rank);
std::vector<CCXMLData> getRwardByRankRwardTornament(int rank);
CCXMLData gettegralRwardTournament(int points);
std::vector<CCXMLData> getRwardByIntegralRwardTournament(int points);
int gettoplimitByByIntegralRwardTournament(int points);
std::string getNameByIntegralRwardTournament(int points);

int getWorldBossState();  // 0 closed, 1 open, 3 in the last five minutes before midnight
CCXMLData getWorldBossCfByIdent(int bossId);
std::string getWorldBossNameByIdent(int bossId);
std::vector<CCXMLData> getWorldBossRewardByIdent(int rank);
CCXMLData getWorldBossAchieveRewadByIdent(int id);  // -1 returns the whole table
bool judgeIsGetAchieveRewardByIdent(int id);        // true if the player has taken this reward
}  // namespace CCDataTools
