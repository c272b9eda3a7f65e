/*
 * Composes the floating notices after a battle: the merit, and the name of a further gain in its
 * colour. One `show` gets the gain as a kind and an id, the other picks it from a drop packet and
 * takes bonuses and hard mode into account. Both pass their text to `showGain`, which shows it and
 * may lengthen the caller's line.
 */
#include "features/campaign_battles/BattleGains.h"

#include "config/lookups/entries.h"
#include "config/lookups/skills.h"
#include "config/lookups/types.h"
#include "net/messages/campaign.h"
#include "state/rewards.h"
#include "ui/CCNoticeLayer.h"

// The name and the colour of something that the player has won. The name is empty if the tables don't have it.
using Named = std::pair<std::string, std::string>;
// For kinds whose name doesn't depend on an id.
static Named namedKind(int kind) {
    const CCXMLData good = CCDataTools::getRewardInfo(kind);
    return {good.text("name"), good.text("color")};
}
// Items take their colour from their quality, and materials are white. For other kinds the id is
// ignored.
static Named named(int kind, int id) {
    if (kind == Reward::Item) {
        const CCXMLData item = CCDataTools::getItemInfo(id);
        return {item.text("name"), CCDataTools::getQualityTypeInfo(item.number("qualityType")).text("color")};
    }
    if (kind == Reward::Material || kind == Reward::ShipMaterial)
        return {CCDataTools::getMaterialInfo(id).text("name"), "0xffffff"};
    return namedKind(kind);
}
// Shows `line` and this gain as a floating notice. If the gain has a name, first adds the text of `key` to `line`.
static void showGain(std::string& line, const char* key, const Named& gain) {
    const auto& [name, color] = gain;
    if (!name.empty()) line += "," + game_str(key);
    CCNoticeLayer::sharedNoticeLayer()->showBattleReward(line, "", name.empty() ? "" : "[" + name + "]", "0x33cc00",
                                                         color, {400, 320});
}

void BattleGains::show(int merit, int kind, int id) {
    // Other kinds get no name, so the notice then shows the merit alone.
    const bool isNamed = kind == Reward::Item || kind == Reward::PurpleJade || kind == Reward::OrangeJade ||
                         kind == Reward::Material || kind == Reward::ShipMaterial;
    std::string line = game_str("notice.fighting.text1") + to_str(merit);
    showGain(line, "notice.fighting.text2", isNamed ? named(kind, id) : Named());
}

// Passes 1 as the value, so a result above 1 means that there is a bonus. The callers then
// multiply by 2, whatever the exact result.
static bool isDoubled(int kind) { return CCDataTools::getBuildRewardValue(kind, 1) > 1; }
void BattleGains::show(const Protocol::Packet_S2C_BattleDropedInfo& drop, bool isHard) {
    // Stays empty if the drop has a reward type, so `material` also tells the code below whether
    // to treat the drop as a material.
    const CCXMLData material = drop.rewardType ? CCXMLData() : CCDataTools::getMaterialInfo(drop.materialId);
    Named gain;
    // Only the first of reward type, material and item that is set gets named.
    if (drop.rewardType) {
        gain = namedKind(drop.rewardType);
        // Hard mode and the bonus multiply: with both, the name ends in "*6". A factor of 1 adds
        // nothing.
        const int times = (isHard ? 3 : 1) * (isDoubled(Reward::PurpleJade) ? 2 : 1);
        if (times > 1 && !gain.first.empty()) gain.first += "*" + to_str(times);
    } else if (drop.materialId) {
        gain = {material.text("name"), "0x33cc00"};
    } else if (drop.itemId) {
        gain = named(Reward::Item, drop.itemId);
    }
    // The merit is doubled only if no material was found: 50 becomes 100 without one, and stays 50
    // with one.
    std::string line =
        game_str("notice.fighting.text1") + to_str(drop.merit * (isDoubled(Reward::Merit) && !material ? 2 : 1));
    // `showGain` lengthens `line`. The repeated notice for a doubled material starts again from
    // this copy, or the added text would appear twice.
    const std::string before = line;
    showGain(line, material ? "notice.fighting.text11" : "notice.fighting.text2", gain);
    if (material && isDoubled(Reward::Material)) showGain(line = before, "notice.fighting.text11", gain);
    // A skill card comes on top of the gains above and gets a notice of its own.
    if (const CCXMLData card = CCDataTools::getSkillCardInfoById(drop.skillCardId))
        showGain(line, "notice.fighting.text11", {card.text("name") + "*" + to_str(drop.skillCardCount), "0xff6600"});
}
