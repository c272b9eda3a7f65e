/*
 * Picks reward rows for the arena, the league and the world bosses out of the XML tables. A rank
 * or a number of points needs no row of its own: `band` maps it to the row whose limit covers it,
 * and the getters for rewards, name and limit read from that row. Each getter searches its table
 * again, since nothing is kept here between calls.
 */
#include "config/lookups/contests.h"

#include "config/CCDataTools.h"

namespace CCDataTools {

std::vector<CCXMLData> getAllArenaShopItem() { return getXMLRootData(XML_NAME::ArenaShopItem).children("Item"); }
int getArenaRewardRank(int rank) { return getTypeAround("ArenaRewardRank", float(rank), "min", "max").number("ident"); }

// Finds the first row whose limit is at least `value`.
static CCXMLData band(XML_NAME table, const char* element, const char* limit, int value) {
    // The first match in table order wins, so the limits must ascend. With limits of 1, 3 and 10,
    // the value 2 gets the row of 3, and 11 gets no row.
    return getXMLRootData(table).child(element, [&](const CCXMLData& one) { return one.number(limit) >= value; });
}
CCXMLData getRankRwardTornament(int rank) {
    // Without this check, rank 0 would lie below the first limit and get the first row's rewards.
    return rank ? band(XML_NAME::QxRankReward, "Rewards", "rewardRankLimit", rank) : CCXMLData();
}
std::vector<CCXMLData> getRwardByRankRwardTornament(int rank) { return getRankRwardTornament(rank).children("Reward"); }
CCXMLData gettegralRwardTournament(int points) {
    return band(XML_NAME::QxIntegralReward, "Rewards", "integralLimit", points);
}
std::vector<CCXMLData> getRwardByIntegralRwardTournament(int points) {
    return gettegralRwardTournament(points).children("Reward");
}
int gettoplimitByByIntegralRwardTournament(int points) { return gettegralRwardTournament(points).number("toplimit"); }
std::string getNameByIntegralRwardTournament(int points) { return gettegralRwardTournament(points).text("name"); }

CCXMLData getWorldBossCfByIdent(int bossId) { return getEntry(XML_NAME::WorldBoss, "Boss", bossId); }
std::string getWorldBossNameByIdent(int bossId) { return getWorldBossCfByIdent(bossId).text("name"); }
std::vector<CCXMLData> getWorldBossRewardByIdent(int rank) {
    // `band` would give the first row to these ranks, too.
    if (rank <= 0) return {};
    return band(XML_NAME::WorldBossReward, "BossReward", "rewardRankLimit", rank).children("Reward");
}
CCXMLData getWorldBossAchieveRewadByIdent(int id) {
    const CCXMLData all = getXMLRootData(XML_NAME::WorldBossAchieveReward);
    return id == -1 ? all : all.child("AchieveReward", "ident", id);
}

}  // namespace CCDataTools
