/*
 * Fills a panel with one row for each fact about the army in G::army and the rules for its teams.
 * Everything is read once in the constructor, so a later change of the army needs a new panel.
 */
#include "features/campaign_battles/npc_team/ArmyGroupInfo.h"

#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "config/numberedKey.h"
#include "features/campaign_battles/npc_team/NpcTeam.h"
#include "state/campaign.h"
#include "state/rewards.h"
#include "ui/colorOfQuality.h"

static Widgets::Piece nameOfDrop(const CCXMLData& drop) {
    if (drop.name() == "DropItem") {
        const CCXMLData item = CCDataTools::getItemInfo(drop.number("itemId"));
        return {item.text("name"), colorOfQuality(item)};
    }
    // Of the rewards that aren't items, only materials get a name. Other kinds leave the row's
    // value empty.
    return {drop.number("costType") == Reward::Material
                ? CCDataTools::getMaterialInfo(drop.number("value")).text("name")
                : "",
            White};
}
static std::string bandOfDrop(const CCXMLData& drop) {
    // The first band whose upper end reaches the rate wins, so the bands must be listed in rising
    // order. With the ends 10, 50 and 100, a rate of 30 falls into the second.
    for (const CCXMLData& band : CCDataTools::getDropRates())
        if (drop && band.decimal("max") >= drop.decimal("rate")) return band.text("name");
    return "";
}

ArmyGroupInfo::ArmyGroupInfo() {
    const CCXMLData army = G::army, rules = NpcTeam::rules();
    // An item drop takes precedence over a reward if the army has both.
    const CCXMLData drop = army.child("DropItem") ? army.child("DropItem") : army.child("Reward");
    const Piece values[] = {
        {army.text("name"), Straw},
        {CCDataTools::getTeamType(rules.number("teamType")).text("name"), Straw},
        {army.text("level"), Straw},
        {rules.text("maxVictory"), Straw},
        {army.text("baseMerit"), Straw},
        {to_str(CCDataTools::mySplit(army.text("troops"), ',').size()), Straw},
        {rules.text("minPlayer") + "-" + rules.text("maxPlayer"), Leaf},
        nameOfDrop(drop),
        {bandOfDrop(drop), Straw},
    };
    addSprite(this, "UI/a/a127.png", {}, BottomLeft);
    for (int i = 0; i < int(std::size(values)); ++i) {
        // The index chooses both the caption and the value, so the order of values must match the
        // numbered texts. The rows run from 333 down to 53.
        CCSprite* row = addSprite(this, "UI/a/a129.png", {100, float(333 - 35 * i)});
        addRow(row, {{game_str(numberedKey("dialog.af.info%d", i)), White}, values[i]}, {6, middle(row).y}, 15, 0);
    }
}
