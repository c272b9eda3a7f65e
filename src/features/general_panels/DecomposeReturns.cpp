#include "features/general_panels/DecomposeReturns.h"

#include <map>
#include <set>

#include "config/game_str.h"
#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "config/lookups/names.h"
#include "config/lookups/skills.h"
#include "config/lookups/types.h"
#include "state/decompose.h"
#include "state/epiphany.h"
#include "state/GlobelValue.h"

using namespace CCDataTools;

std::vector<decomposeReturnInfo> DecomposeReturns::all() {
    if (G::generalMap.contains(m_generalId)) {
        addExploits();
        addAttributes();
        addSkillCards();
    }
    addEpiphanyFood();
    addRewardExp();
    addSoldierMaterials();
    return std::move(m_rows);
}
void DecomposeReturns::add(const char* icon, const std::string& key, int64_t amount) {
    m_rows.push_back({icon, game_str(key, cut(amount))});
}

// Returns the experience that a general needs to rise from one level to another.
static int64_t expBetween(int64_t from, int64_t to) {
    const int64_t base = GetMaxLimitBase(13);
    int64_t sum = 0;
    for (int64_t level = from; level < to; ++level) sum += base * level * level;
    return sum;
}

void DecomposeReturns::addExploits() {
    const Protocol::SGeneralInfo& general = G::generalMap.at(m_generalId);
    const int soldierLevel = getSoldierInfo(int(general.soldierType1)).number("level");
    if (soldierLevel > 1) {
        add("Image/jl002.jpg", "dialog.decompose.text26", soldierLevel == 2 ? 500000 : 3500000);
        add("Image/meiri02.png", "dialog.decompose.text32", soldierLevel == 2 ? 5000 : 55000);
    }
    // Don't use `cut` for the exploits, which the player sees as merit. They are the only amount that is meant to be
    // calculated with `float`: 65% of 180 are 116, while the integers of `cut` would give 117.
    float exp = float(general.exp) + float(expBetween(1, general.level));
    for (int i = 0; i < general.reincarnationCount; ++i) exp += float(expBetween(1, 60 + 5 * i));
    const float seaExp = float(general.seaExp) + float(5 * expBetween(1, general.seaLevel));
    int64_t exploits = int64_t(float(int64_t(exp / 10)) + seaExp) / 12;
    if (exploits <= 0) return;
    if (m_returnRate > 0) exploits = int64_t(float(exploits) * (float(m_returnRate) / 100));
    m_rows.push_back({"Image/jl003.jpg", game_str("dialog.decompose.text5", exploits)});
}

void DecomposeReturns::addAttributes() {
    const Protocol::SGeneralInfo& general = G::generalMap.at(m_generalId);
    const struct {
        int32_t added;
        const char *icon, *key;
    } attributes[] = {{general.addLeader, "Image/WJQH001.png", "dialog.decompose.text13"},
                      {general.addStrength, "Image/WJQH002.png", "dialog.decompose.text14"},
                      {general.addIntellect, "Image/WJQH003.png", "dialog.decompose.text15"},
                      {general.addSoldiers, "Image/WJQH004.png", "dialog.decompose.text16"}};
    for (const auto& [added, icon, key] : attributes)
        if (added != 0) add(icon, key, added);
}

void DecomposeReturns::addSkillCards() {
    const Protocol::SGeneralInfo& general = G::generalMap.at(m_generalId);
    const CCXMLData card = getSkillCardInfoById(getSkillUpgradeInfoBySkillId(int(general.skillId)).number("type"));
    if (general.skillLevel <= 0 || !card) return;
    int64_t count = 0;
    for (int level = 1; level <= general.skillLevel; ++level) count += getSkillUpgradeCostByLvl(level);
    m_rows.push_back({"Image/" + card.text("icon"), card.text("name") + "*" + to_str(cut(count))});
}

// Lists the food that the player gets back. In an epiphany, a general eats food and turns into a stronger one. The list
// contains the food for all epiphanies that have led to this general, and what he has eaten since then. It leaves out
// kinds of food that none of these epiphanies needed. Arena points come back only for the last epiphany.
void DecomposeReturns::addEpiphanyFood() {
    static constexpr int Uneaten = -1;
    static constexpr struct {
        const char* attribute;
        int food;
        const char *key, *icon;
    } foods[] = {{"bun", 0, "dialog.decompose.text7", "Image/meiri03.png"},
                 {"meat", 1, "dialog.decompose.text6", "Image/meiri04.png"},
                 {"wine", 2, "dialog.decompose.text8", "Image/meiri07.png"},
                 {"pearl", 3, "dialog.decompose.text9", "Image/Item/SP0018.png"},
                 {"jade", 4, "dialog.decompose.text10", "Image/Item/SP0019.png"},
                 {"censer", 5, "dialog.decompose.text11", "Image/Item/SP0020.png"},
                 {"arenaPoint", Uneaten, "dialog.decompose.text35", "Image/ResType/d314.png"},
                 {"amber", 6, "dialog.gift.text23", "Image/ResType/meiri09.jpg"},
                 {"sapphire", 7, "dialog.gift.text24", "Image/ResType/meiri10.jpg"},
                 {"langyaJade", 8, "dialog.gift.text25", "Image/ResType/meiri11.jpg"}};
    std::vector<CCXMLData> formers;
    std::set<int> known;
    for (CCXMLData former = getGeneralInfoExt(int(m_generalId)); former && known.insert(former.number("ident")).second;
         former = getGeneralInfoExt(former.number("ident")))
        formers.push_back(former);
    for (const auto& [attribute, food, key, icon] : foods) {
        int64_t sum = 0;
        for (const CCXMLData& former : formers)
            if (food != Uneaten || former == formers.front()) sum += former.number(attribute);
        if (sum == 0) continue;
        if (food != Uneaten) sum += G::epiphanyInfo.eaten[size_t(food)];
        if (food < 6)
            add(icon, key, sum);
        else
            m_rows.push_back({icon, game_str(key) + to_str(cut(sum))});
    }
}

void DecomposeReturns::addRewardExp() {
    const auto& reward = G::g_RewardGeneralInfo;
    int64_t exp = reward.exp;
    for (int level = 0; level < int(reward.level); ++level) {
        const CCXMLData row = getArmiesLevelXml(level);
        if (!row) break;
        exp += row.number("exp");
    }
    if (exp >= 10) add("Image/ResType/199.jpg", "dialog.decompose.text12", exp / 10);
}

// Adds the materials for reinforcing the general's soldiers. The server sends pairs of types: the soldiers that were
// reinforced, and what they have become.
void DecomposeReturns::addSoldierMaterials() {
    const std::map<int, int> reinforced = getReinforcedSoldierIds();
    std::map<int, int64_t> materials;
    const auto addMaterials = [&](int soldierId) {
        for (const CCXMLData& material : getReinforcedMaterials(soldierId))
            materials[material.number("ident")] += material.number("num");
    };
    for (const std::string& pair : mySplit(G::allReinforcedSoliderInfo.types, '|')) {
        const std::vector<std::string> types = mySplit(pair, ',');
        if (types.size() != 2) continue;
        const int from = std::atoi(types[0].c_str()), to = std::atoi(types[1].c_str());
        addMaterials(from);
        const auto next = reinforced.find(from);
        if (next != reinforced.end() && next->second != to) addMaterials(next->second);
    }
    for (const auto& [id, count] : materials) {
        const std::vector<std::string> shown = getMaterialNameAndImg(id);
        if (shown.size() == 2)
            m_rows.push_back({"Image/" + shown[1], game_str("dialog.decompose.text25", shown[0], cut(count))});
    }
}
