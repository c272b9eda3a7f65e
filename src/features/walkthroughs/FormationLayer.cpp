/*
 * Draws a grid of nine slots, puts the generals of a shared report into them, and names the
 * formation's technology and level below. All of this happens once, in the constructor, with
 * addGeneral filling one slot at a time. Positions outside the grid and generals that the tables
 * don't know are left out, since the report's values may be anything.
 */
#include "features/walkthroughs/FormationLayer.h"

#include "config/lookups/entries.h"
#include "net/messages/generals.h"
#include "state/formations.h"
#include "ui/CDialogButtonWidget.h"
#include "web/CCReourceManager.h"

FormationLayer::FormationLayer(const ClearReport& report) {
    setScale(1);  // the parent dialog already scales this layer
    CCSprite* back = add(this, CCReourceManager::spriteWithFile("UI/a/a208_1.png"), {400, 240});
    const auto [width, height] = back->getContentSize();
    addTextBtn(add(back, make<MyMenuNotPass>(), {}, 50), {0, "c52", "", {width, height}},
               {this, &FormationLayer::menuCloseCallback});
    std::array<CCNode*, 9> slots{};
    // Fills the grid row by row from the top left: index 0 is at {80, 325}, index 4 at {180, 215}
    // and index 8 at {280, 105}.
    for (size_t i = 0; i < slots.size(); ++i)
        slots[i] = addSpriteFrame(back, "c202_1.png", {80 + 100 * float(i % 3), 325 - 110 * float(i / 3)});
    // Each general is copied because operator[] needs a map that it can change. A missing "pos"
    // reads as 0 and fails the range check; position 1 belongs to slot 0.
    for (ClearReport::General general : report.generals)
        if (const int pos = general["pos"]; pos >= 1 && pos <= 9) addGeneral(slots[size_t(pos - 1)], general);

    // The report lacks the formation's level. So show the level of the player's own formation of this kind.
    const int formation = report.number("formation");
    // The level stays 0 if the player has no formation of this kind or its entry is null.
    const auto own = G::formations.find(uint32_t(formation));
    const int level = own != G::formations.end() && own->second ? own->second->level : 0;
    // The name shown belongs to the technology that the formation's entry refers to by "techId".
    const CCXMLData tech = CCDataTools::getGameTech(CCDataTools::getGameFormation(formation).number("techId"));
    addSprite(back, "UI/a/a210.png", {95, 28});
    addSprite(back, "UI/a/a210.png", {260, 28});
    addLabel(back, game_str("dialog.formation.formationarrangement.text1"), {50, 28}, Cream);
    addLabel(back, tech.text("name"), {120, 28});
    addLabel(back, game_str("dialog.formation.formationarrangement.text2"), {220, 28}, Cream);
    addLabel(back, to_str(level), {290, 28});
}

// Takes a copy for the same reason as the loop above: operator[] adds missing keys. A missing
// skill or number of soldiers therefore reads as 0.
void FormationLayer::addGeneral(CCNode* slot, ClearReport::General general) {
    const CCXMLData info = CCDataTools::getGeneralInfo(general["generalId"]);
    if (!info) return;
    CCSprite* portrait = addPicture(slot, "Image/" + info.text("icon"), {.scale = 0.68f});
    CDialogButtonWidget::addGeneralTag(portrait, info.number("qualityType"));
    constexpr ccColor3B ivory{255, 246, 195};
    // The labels are children of the portrait, so x is its middle and the negative heights lie
    // below its lower edge.
    const float x = middle(portrait).x;
    const std::string skill = CCDataTools::getSkillInfo(general["skill"]).text("name");
    addLabel(portrait, game_str("report.neirong.skill") + skill, {x, -25}, ivory, 20);
    addLabel(portrait, game_str("report.neirong.soldierNum") + to_str(general["maxSoldierNum"]), {x, -45}, ivory, 20);
}
