#include "state/fightForce.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "config/lookups/harem.h"
#include "net/messages/items.h"
#include "net/Until.h"
#include "state/EffectType.h"
#include "state/family.h"
#include "state/formations.h"
#include "state/generals.h"
#include "state/GlobelValue.h"
#include "state/horses.h"
#include "state/medals.h"

namespace CCDataTools {
const Protocol::SwornCondition* getSwornConditionByIdAndIdent(uint32_t generalId, int linkIdent) {
    const auto told = G::s_sAllGeneralLinkData.find(generalId);
    if (told == G::s_sAllGeneralLinkData.end()) return nullptr;
    const auto found =
        std::ranges::find(told->second.conditions, uint32_t(linkIdent), &Protocol::SwornCondition::rowId);
    return found == told->second.conditions.end() ? nullptr : &*found;
}

std::array<int32_t, 7> getGeneralLinkAddPower(uint32_t generalId) {
    std::array<int32_t, 7> power{};
    const CCXMLData link = getGeneralLinkCfg(int(generalId));
    if (!link) return power;
    for (const CCXMLData& row : getGeneralLinkDataByGeneralID(link.number("ident"))) {
        const Protocol::SwornCondition* const condition = getSwornConditionByIdAndIdent(generalId, row.number("ident"));
        const auto effects = row.children("Effect");
        int32_t sum = 0;
        for (size_t i = 0; condition && i < effects.size() && i < condition->reached; ++i)
            sum += effects[i].number("value");
        const int type = row.child("Effect").number("effectType");
        if (EffectType::isTalent(type)) power[size_t(type - EffectType::Leadership + 4)] += sum, power[0] += sum;
        if (type == EffectType::Soldiers) power[3] += sum;
        if (type >= EffectType::FirstExtra && type <= EffectType::LastExtra) power[2] += sum;
        if (type == EffectType::FirstTriple || type == EffectType::LastTriple) power[1] += sum;
    }
    return power;
}

// The result must equal the server's fight force. So don't change the order of the steps or their number types.
int32_t getGeneralForce(const Protocol::SGeneralInfo& general) {
    const auto& shared = G::rankPowerAtriInfo;
    const auto links = getGeneralLinkAddPower(general.generalId);
    const auto& attrs = general.combatAttrs;
    const uint32_t main = uint32_t(general.leader + general.strength + general.intellect) +
                          uint32_t(general.addLeader) + uint32_t(general.addStrength) + uint32_t(general.addIntellect);
    const float base =
        float(shared.horseEffect27) + float(main) + float(shared.horseEffect28) + float(shared.horseEffect29);
    const float equipment =
        float(shared.horseAttrSum) + float(attrs[0] + attrs[1] + attrs[2] + attrs[3] + attrs[4] + attrs[5]);
    const float company = float(
        int32_t(uint32_t(shared.medalValue) + uint32_t(shared.bosomFriendValue) + uint32_t(shared.generalSoulValue)));
    const float rest = float(shared.horseEffect8To10) + float(attrs[6] + attrs[7] + attrs[8]);

    double force = float(links[0]) + base;
    force += (float(3 * links[1]) + equipment + company) / 150;
    force += (float(links[2]) + rest) * 0.25f;
    force += float(general.maxSoldiers) / 250;
    force += (shared.extraRate + shared.medalRate) * 35;
    const double growth = double(float(general.transferCount) * 0.2f) +
                          (shared.bosomFriendRate + float(G::mainLevel()) / 200) + shared.bonusRate;
    force *= growth + 1;
    const uint32_t skill = uint32_t(general.skillLevel);
    force += 20 * (skill + 4 * (skill / 10));
    return std::abs(force) < INT32_MAX ? int32_t(force) : 0;  // an impossible force counts as 0
}
int32_t getGeneralForceById(uint32_t generalId) {
    const auto general = G::generalMap.find(generalId);
    return general == G::generalMap.end() ? 0 : getGeneralForce(general->second);
}

// Until the details of a general's links with others arrive, the fight force that the game calculates for him is too
// low. This map has the missing part: the server's value minus the calculated one. The key is the general's id.
static std::map<uint32_t, int32_t> s_untoldLinks;
static bool s_isForceNew = false;  // true if the game hasn't compared the server's new values with its own yet
static const Until NAMELESS(AnotherRole, s_untoldLinks, s_isForceNew);

static int32_t untoldLinksOf(uint32_t generalId) {
    const auto known = s_untoldLinks.find(generalId);
    const bool isUntold = !G::s_sAllGeneralLinkData.contains(generalId) && getGeneralLinkCfg(int(generalId));
    return isUntold && known != s_untoldLinks.end() ? known->second : 0;
}
int32_t resetFormationPower() {
    int32_t& total = G::rankPowerAtriInfo.totalForce;
    const Protocol::Formation_Info* const used = getFormationInUse();
    if (!used || !G::isloadGenerals) return total;
    if (std::exchange(s_isForceNew, false))
        for (const auto& told : G::rankPowerAtriInfo.generalPowers)
            s_untoldLinks[told.generalId] = std::max(told.force - getGeneralForceById(told.generalId), 0);
    total = 0;
    for (const auto& place : used->places)
        total += getGeneralForceById(place.generalId) + untoldLinksOf(place.generalId);
    return total;
}
void adjustToServersForce() {
    s_isForceNew = true;
    resetFormationPower();
}

// The bonuses that all generals share

struct MedalEffect {
    int type;
    double value;
};
static MedalEffect effectOf(const CCXMLData& medal) {
    const CCXMLData effect = medal.child("Effects").child("Effect");
    return {effect.number("effectType"), effect.decimal("value")};
}
// Returns the second effect of a senior medal at this level. The list "actAttr" has a bonus for every tenth level. If
// the bonuses have the same type ("actType") as the effect, they are added to it. Otherwise they don't count here.
static MedalEffect secondEffectOf(const CCXMLData& medal, uint16_t level) {
    const auto values = mySplit(medal.text("effectValue2"), '|');
    const size_t place = std::min<size_t>(level, values.size());
    MedalEffect effect{medal.number("attrType2"), place ? std::atof(values[place - 1].c_str()) : 0};
    if (medal.number("actType") != effect.type) return effect;
    const auto additions = mySplit(medal.text("actAttr"), '|');
    float sum = 0;
    for (size_t i = 0; i < additions.size() && i < level / 10u; ++i) sum += float(std::atof(additions[i].c_str()));
    effect.value += sum;
    return effect;
}

template <class Add>
static void eachWornMedal(Add add) {
    constexpr int openLevel = 80;  // from this level of the main building on, medals count for the fight force
    if (G::mainLevel() < openLevel) return;
    for (const uint32_t id : G::newMedalPos) {
        const auto owned = G::medalMap.find(int16_t(id));
        if (id && owned != G::medalMap.end()) add(getMedalInfo(int(id)), owned->second->level);
    }
}
static bool raisesForce(int type) { return EffectType::isRateOfMedal(type) && type != EffectType::RateWithoutForce; }

double resetForceMedalRate() {
    double rate = 0;
    eachWornMedal([&](const CCXMLData& medal, uint16_t level) {
        const auto [type, exact] =
            level ? MedalEffect{medal.number("attrType"), medal.decimal("effectValue")} : effectOf(medal);
        const float value = float(exact);
        if (raisesForce(type) && value < 0.1f) rate += value;
    });
    return rate;
}
int32_t resetForceMadalVal() {
    int32_t sum = 0;
    eachWornMedal([&](const CCXMLData& medal, uint16_t level) {
        const auto [type, value] = level ? secondEffectOf(medal, level) : effectOf(medal);
        if (!EffectType::isRateOfMedal(type) && type != EffectType::Soldiers) sum = int32_t(float(sum) + float(value));
    });
    return sum;
}
double resetForceTechRate() {
    double rate = 0;
    if (G::mainLevel() <= 8) return rate;
    for (uint32_t id = 1; id <= 6; ++id) {
        const auto known = G::techMap.find(id);
        if (known == G::techMap.end()) continue;
        rate += float(known->second.techLevel) * float(getGameTech(int(id)).child("Effect").decimal("increase"));
    }
    return rate;
}

// From this level of the main building on, the player's wife and his confidants strengthen his generals.
constexpr int haremLevel = 120;
static int effectAt(const std::string& effects, uint32_t place) {
    const auto values = splitNumbers(effects, '|');
    return values.empty() ? 0 : values[size_t(std::clamp(int(place), 0, int(values.size()) - 1))];
}
int resetForceBosomFriendVal() {
    if (G::mainLevel() < haremLevel) return 0;
    int sum = 0;
    for (const Protocol::BosomFriendInfo& one : G::bosomFriendInfo.friends) {
        const CCXMLData woman = getGirlProperty(std::to_string(one.womanId));
        sum += effectAt(woman.text("effectValue"), one.level);
        sum += effectAt(woman.text("effectValue2"), one.happyLevel);
    }
    return sum;
}
double resetForceBosomFriendRate() {
    const uint32_t wife = G::bosomFriendSysInfo.wifeId;
    const auto known = G::s_idBosomFriendPersonalInfo.find(int32_t(wife));
    if (G::mainLevel() < haremLevel || !wife || known == G::s_idBosomFriendPersonalInfo.end()) return 0;
    const float rate = getGirlProperty(std::to_string(wife)).number("iconType") ? 0.007f : 0.005f;
    return float(known->second.level) * rate;
}

void medalAboutFightForce() {
    G::rankPowerAtriInfo.medalRate = resetForceMedalRate();
    G::rankPowerAtriInfo.medalValue = resetForceMadalVal();
}
void bosomFriendAboutForce() {
    G::rankPowerAtriInfo.bosomFriendValue = resetForceBosomFriendVal();
    const uint32_t wife = G::bosomFriendSysInfo.wifeId;  // her details may arrive later
    if (!wife || G::s_idBosomFriendPersonalInfo.contains(int32_t(wife)))
        G::rankPowerAtriInfo.bosomFriendRate = resetForceBosomFriendRate();
}
void horseAboutForce() {
    setHorseEffectValue();
    const auto sumOf = [](int32_t effectType) {
        const auto known = G::s_horseSumEffect.find(effectType);
        return known == G::s_horseSumEffect.end() ? 0 : known->second;
    };
    auto& shared = G::rankPowerAtriInfo;
    shared.horseAttrSum = 0;
    for (const int32_t attribute : G::s_horseSumAttrs) shared.horseAttrSum += attribute;
    shared.horseEffect27 = sumOf(EffectType::Leadership);
    shared.horseEffect28 = sumOf(EffectType::Strength);
    shared.horseEffect29 = sumOf(EffectType::Intellect);
    shared.horseEffect8To10 = 0;
    for (int type = EffectType::FirstExtra; type <= EffectType::LastExtra; ++type)
        shared.horseEffect8To10 += sumOf(type);
}

}  // namespace CCDataTools
