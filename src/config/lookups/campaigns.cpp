/*
 * Follows the links between campaigns and looks up the data of elite campaigns, ancient cities and
 * towers. A campaign's `parentId` is the only link, so childrenOf() finds successors by searching
 * for entries that name a given parent. Normal and hard campaigns share these links, and isHard()
 * separates them. The steps between hard campaigns go through their normal versions. The floors of
 * the trials tower are separate tables, which towerFloor() selects.
 */
#include "config/lookups/campaigns.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "config/CCGameEntityManager.h"
#include "config/lookups/entries.h"

namespace CCDataTools {

// The parent of a normal campaign is the previous one. The parent of a hard campaign is its normal version.
static bool isHard(const CCXMLData& campaign) { return campaign.number("type") == CampaignType::Hard; }
// The result is ordered by `ident`, whatever the order in the table. It can mix both kinds: the
// children of campaign 5 may be the normal campaign 6 and the hard campaign 10005.
static std::vector<CCXMLData> childrenOf(int campaignId) {
    auto children = getXMLRootData(XML_NAME::CampaignCfg).children("Campaign", "parentId", campaignId);
    std::ranges::stable_sort(children, {}, [](const CCXMLData& campaign) { return campaign.number("ident"); });
    return children;
}
CCXMLData getHardCampagin(int campaignId) {
    const auto children = childrenOf(campaignId);
    const auto hard = std::ranges::find_if(children, isHard);
    return hard == children.end() ? CCXMLData() : *hard;
}

std::vector<CCXMLData> getNextCampagins(int campaignId) {
    auto next = childrenOf(campaignId);
    std::erase_if(next, isHard);
    return next;
}
// Goes from the hard campaign to its normal version, on to the next normal ones, and from each to
// its hard version. For example, 10005 leads to 5, then to 6, then to 10006. Normal campaigns
// without a hard version are left out.
std::vector<CCXMLData> getNextHardCampagins(int campaignId) {
    std::vector<CCXMLData> next;
    const CCXMLData campaign = getCampaginCfg(campaignId);
    if (!isHard(campaign)) return next;
    for (const CCXMLData& normal : getNextCampagins(campaign.number("parentId")))
        if (const CCXMLData hard = getHardCampagin(normal.number("ident"))) next.push_back(hard);
    return next;
}
// For a normal campaign, the parent is already the answer. For a hard one, the parent is its
// normal version, so this takes one more step back and then looks for the hard version there:
// 10006 leads to 6, then to 5, then to 10005.
CCXMLData getPreCampagins(int campaignId) {
    const CCXMLData campaign = getCampaginCfg(campaignId);
    if (!campaign) return {};
    const CCXMLData parent = getCampaginCfg(campaign.number("parentId"));
    if (!isHard(campaign) || !parent) return parent;
    return getHardCampagin(parent.number("parentId"));
}

std::string getCampaginTitle(int campaignId) { return getCampaginCfg(campaignId).text("name"); }
int getCampainMapId(int campaignId) { return getCampaginCfg(campaignId).number("mapId"); }
std::string getTroopBackImage(int campaignId, const std::string& troopName) {
    return CCGameEntityManager::getCampaignMap(campaignId).map.child("Troop", "name", troopName).text("battleBg");
}

std::vector<CCXMLData> getSuperCampaigns() { return getXMLRootData(XML_NAME::EliteCfg).children("Layer"); }
CCXMLData getEliteCfg(int layerId) { return getEntry(XML_NAME::EliteCfg, "Layer", layerId); }
int getEliteMapId(int layerId) { return getEliteCfg(layerId).number("mapId"); }
int getCardPriceById(int cardId) { return getEntry(XML_NAME::EliteCard, "EliteCard", cardId).number("value"); }
std::vector<CCXMLData> getCardInfos() {
    return getXMLRootData(XML_NAME::EliteCard).child("EliteCard").children("Reward");
}
// If several effects have the same level, the last one counts.
CCXMLData getArmiesLevelXml(int rewardLevel) {
    return getXMLRootData(XML_NAME::ArmiesLevel).lastChild("Effect", "level", rewardLevel);
}

// The limit must be strictly higher than `level`: with limits of 30 and 40, level 30 gets the
// entry for 40. The entries must be in ascending order for this to be the nearest limit.
CCXMLData getLevelLimitInfo(int level) {
    return getXMLRootData(XML_NAME::LevelLimit).child("Limit", [&](const CCXMLData& limit) {
        return limit.number("level") > level;
    });
}

CCXMLData getAncientCityInfoByCityId(int cityId) { return getAncientCityInfo().child("", "ident", cityId); }
// Checks the node itself, then searches each child completely before the next one. A branch
// without the id returns empty data, and the loop then goes on with the next child. Empty data as
// `node` also ends the search.
CCXMLData getAncientCityArmyInfoById(int id, const CCXMLData& node) {
    if (!node || node.number("ident") == id) return node;
    for (const CCXMLData& child : node.children())
        if (const CCXMLData found = getAncientCityArmyInfoById(id, child)) return found;
    return {};
}
// If the names are 150, 160 and 170, level 155 reads the entry 150, and tries the entry 160 if 150
// lacks the stage. Level 170 gets nothing, because no later entry marks its end. The loop relies
// on ascending names.
CCXMLData getRewardByLvlAndNum(int level, int stage) {
    const auto levels = getXMLRootData(XML_NAME::AncientBattle).child("Levels").children("Level");
    if (level < 150 || levels.empty() || levels[0].number("Name") > level) return {};
    // An entry of `levels` begins at the level in its "Name", and ends before the level in the next entry's "Name". The
    // last entry only marks the end. If the entry for this level doesn't have the stage, use the next one that has it.
    for (size_t next = 1; next < levels.size(); ++next)
        if (levels[next].number("Name") > level)
            if (const CCXMLData reward = levels[next - 1].childAt("Stage", stage)) return reward;
    return {};
}
std::vector<CCXMLData> getAncientBattleSpecialRewardInfo() {
    return getXMLRootData(XML_NAME::AncientBattle).child("SpecialRewards").children("SpecialReward");
}

// Floor 1 is table 85 and floor 250 is table 334. The range check matters because the campaign
// maps begin right after that, at 335.
static CCXMLData towerFloor(int floor) {
    const bool isThere = floor >= 1 && floor <= 250;
    return isThere ? getXMLRootData(XML_NAME(int(XML_NAME::TowerFloor) + floor - 1)) : CCXMLData();
}
std::string getTowerBackIcon(int layerId) { return getEntry(XML_NAME::TowerCfg, "Layer", layerId).text("icon"); }
std::string getTowerBackground(int floor) { return towerFloor(floor).text("background"); }
std::vector<CCXMLData> getTowerGuardInfos(int floor) { return towerFloor(floor).children("Object"); }
CCXMLData getTowerTroopInfo(int floor) { return towerFloor(floor).child("Troop"); }

CCXMLData getKingTowerBossXML(int bossId) { return getEntry(XML_NAME::KingTower, "Boss", bossId); }
// Counts each boss whose `lvLimit` is at most `level`, so the order of the table doesn't matter.
// With limits of 10, 20 and 30, level 20 gives 2.
int getKnightTowerBossNum(int level) {
    const auto bosses = getXMLRootData(XML_NAME::KingTower).children("Boss");
    return int(std::ranges::count_if(bosses, [&](const CCXMLData& boss) { return boss.number("lvLimit") <= level; }));
}
CCXMLData getKnightTowerBossProperty(int bossId) { return getKingTowerBossXML(bossId).child("Troop").child("Army"); }
std::vector<CCXMLData> getKnightTowerBossGoods(int bossId) {
    return getKingTowerBossXML(bossId).child("Troop").children("Reward");
}

}  // namespace CCDataTools
