/*
 * Builds a card for the general of one troop and keeps its two bars in step with that troop. of()
 * turns away troops that can't fill a card; the constructor then lays out the fixed parts, adds
 * the bars with empty numbers and calls update() once to fill them. The panel keeps a reference to
 * the troop and reads it again on each update(), so the troop must outlive the panel.
 */
#include "scenes/battle/BattleGeneralPanel.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "engine/CCLabelBMFont.h"
#include "engine/CCProgressBar.h"
#include "net/BattleRecords.h"
#include "scenes/battle/BattleTroop.h"
#include "ui/colorOfQuality.h"

// The id packs two numbers. The low 16 bits select the row, and the high 16 bits can hold a skill:
// 0x00050012 gives row 18 and skill 5.
static CCXMLData rowOf(const GeneralInfo& general) {
    return CCDataTools::getGeneralInfo(int(general.generalId & 0xffff));
}

BattleGeneralPanel* BattleGeneralPanel::of(const BattleTroop& troop) {
    // The order of the tests matters: rowOf() needs a general, so the null check comes first.
    return troop.general && troop.soldiers > 0 && rowOf(*troop.general) ? make<BattleGeneralPanel>(troop) : nullptr;
}

static CCLabelBMFont* addNumber(CCNode* parent, const std::string& text, CCPoint at) {
    auto* number = add(parent, make<CCLabelBMFont>(text, "fonts/arial16.fnt"), at);
    number->setScale(0.9f);
    return number;
}
BattleGeneralPanel::BattleGeneralPanel(const BattleTroop& troop)
    : m_troop(troop), m_panel(addSprite(this, "UI/a/a772.png", {})) {
    const GeneralInfo& general = *troop.general;
    const CCXMLData row = rowOf(general);
    addPicture(m_panel, "Image/" + row.text("icon"), {.scale = 0.7f, .at = CCPoint{45, middle(m_panel).y}});

    const std::string& own = general.generalName;
    const CCLabel* name =
        addLabel(m_panel, own.empty() ? row.text("name") : own, {80, 95}, colorOfQuality(row), AlignLeft, 15);
    // The level starts where the name ends, so a long name pushes it to the right.
    auto* level = addNumber(m_panel, "LV" + to_str(general.level), {90 + name->getContentSize().width, 95});
    level->setAnchorPoint(LeftMiddle);
    level->setColor({222, 222, 33});

    static constexpr const char* icons[] = {"d303.png", "d304.png", "d305.png", "d306.png", "d307.png",
                                            "d308.png", "d307.png", "d306.png", "d304.png"};
    const int kind = CCDataTools::getSoldierInfo(general.soldierType).number("type");
    // There are nine icons, so a kind outside 0 to 8 takes the first or the last one. The caption
    // below is looked up with the unclamped kind.
    CCSprite* icon = addSpriteFrame(m_panel, icons[std::clamp(kind, 0, 8)], {280, 100});
    addLabel(icon, CCDataTools::getSoldierType(kind).text("shortName"), middle(icon), {233, 233, 44}, 15);

    // The skill in the table wins. The one packed into the id counts only if the row has 0 or
    // nothing there.
    const int skillId = row.number("skillId") ? row.number("skillId") : int(general.generalId >> 16);
    addLabel(m_panel, game_str("battle.label.skillname"), {80, 66}, White, AlignLeft, 15);
    if (const CCXMLData skill = CCDataTools::getSkillInfo(skillId))
        addLabel(m_panel, skill.text("name") + " LV" + to_str(general.skillLevel), {200, 66}, {255, 255, 162}, 18);
    m_soldiers = addBar("battle.label.bingli", 45, "b07.png");
    m_morale = addBar("battle.label.shiqi", 21, "b08.png");
    update(0);
}
BattleGeneralPanel::Bar BattleGeneralPanel::addBar(const char* key, float y, const char* fill) {
    const CCLabel* caption = addLabel(m_panel, game_str(key), {80, y}, White, AlignLeft, 15);
    CCSprite* back = addSpriteFrame(m_panel, "b06.png", {80 + caption->getContentSize().width, y}, LeftMiddle);
    auto* bar = add(back, make<CCProgressBar>(makeSprite(fill)), {1.5f, middle(back).y});
    bar->setAnchorPoint(LeftMiddle);
    return {bar, addNumber(back, "", middle(back))};
}

void BattleGeneralPanel::update(float) {
    const auto show = [](const Bar& bar, int value, int full) {
        // Without a positive maximum there is nothing to divide by, so the bar is full if there is
        // any value and empty otherwise. The bar stops at 100 percent but the text doesn't: a
        // morale of 120 fills the bar and reads "120/100".
        const float share = full > 0 ? float(value) / float(full) : float(value > 0);
        bar.fill->setPercentage(100 * std::clamp(share, 0.f, 1.f));
        bar.number->setString(to_str(value) + "/" + to_str(full));
    };
    show(m_soldiers, m_troop.soldiers, int(m_troop.general->maxSoldiers));
    show(m_morale, m_troop.morale, 100);
}
