/*
 * Draws a formation as a board of nine places and remembers which place is chosen. An update reads
 * the table rows of the formation and its tech, fills the labels, builds the buttons anew and puts
 * the portraits on them. `m_slots` holds the outcome, and `select`, `slotAt` and `occupantOf` work
 * from it, so the board answers with 0 until its first update. Places count from 1 to 9, but
 * `m_slots` counts from 0.
 */
#include "features/formations/FormationArrangement.h"

#include <cstdio>

#include "config/lookups/entries.h"
#include "config/lookups/harem.h"
#include "engine/liesOn.h"
#include "net/messages/generals.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FetchedPictures.h"
#include "web/CCReourceManager.h"

FormationArrangement::FormationArrangement(Callback<uint32_t> chosen) : m_chosen(std::move(chosen)) {
    CCSprite* back = add(this, CCReourceManager::spriteWithFile("UI/a/a208_1.png"));
    back->setAnchorPoint(BottomLeft);
    const CCSize size = back->getContentSize();
    addLabel(this, game_str("dialog.formation.formationarrangement.title"), {size.width / 2, size.height - 10}, Straw,
             14);
    addLabel(this, game_str("dialog.formation.formationarrangement.text5"), {size.width / 2, 73}, Leaf, 15);
    m_menu = add(this, make<MyMenu>());
    for (const CCPoint at : {CCPoint{95, 53}, {260, 53}, {95, 22}, {260, 22}}) addSprite(this, "UI/a/a210.png", at);
    const auto addField = [this](const char* key, CCPoint at, ccColor3B color) {
        addLabel(this, game_str(key), at, Cream);
        return addLabel(this, "", at + CCPoint{70, 0}, color);
    };
    m_nameLabel = addField("dialog.formation.formationarrangement.text1", {50, 53}, White);
    m_levelLabel = addField("dialog.formation.formationarrangement.text2", {220, 53}, White);
    m_effectLabel = addField("dialog.formation.formationarrangement.text3", {50, 21}, Leaf);
    m_countLabel = addField("dialog.formation.formationarrangement.text4", {220, 21}, White);
}

CCXMLData FormationArrangement::rowOf(uint32_t id, bool isFriend) {
    return isFriend ? CCDataTools::getGirlProperty(to_str(id)) : CCDataTools::getGeneralInfo(int(id));
}

void FormationArrangement::updateFormationArrangement(const Protocol::Formation_Info& formation, bool ofFriends) {
    const CCXMLData row = CCDataTools::getGameFormation(int(formation.id));
    const CCXMLData tech = CCDataTools::getGameTech(row.number("techId")), effect = tech.child("Effect");
    // The effect grows by the same step with each level: at level 4, an increase of 0.01 and a
    // base of 0.05 would give 4 * 0.01 + 0.05, shown as 0.090.
    char bonus[32];
    std::snprintf(bonus, sizeof bonus, "%1.3f",
                  formation.level * effect.decimal("increase") + effect.decimal("baseValue"));
    m_nameLabel->setString(tech.text("name"));
    m_levelLabel->setString(to_str(formation.level));
    m_effectLabel->setString(bonus);
    m_countLabel->setString(to_str(formation.places.size()));

    // Drops the former occupants and the pointers to the buttons that are removed below. A place
    // without a Location row stays closed.
    m_slots = {};
    for (const CCXMLData& place : row.children("Location")) {
        const int slot = place.number("index");
        if (slot >= 1 && slot <= 9) m_slots[size_t(slot) - 1].isOpen = place.number("level") <= formation.level;
    }
    m_menu->removeAllChildren();
    for (int slot = 1; slot <= 9; ++slot) {
        const Slot& place = m_slots[size_t(slot) - 1];
        const int column = (slot - 1) % 3, line = (slot - 1) / 3;
        // Both the chosen place and the closed ones are disabled, so the frame for disabled
        // buttons has to differ: marked for an open place, plain for a closed one.
        const char* const marked = place.isOpen ? "c202_2.png" : "c202_1.png";
        CCMenuItem* button = addTextBtn(m_menu, {.tag = slot,
                                                 .frames = {"c202_1.png", "c202_2.png", marked},
                                                 .key = "",
                                                 .at = {80 + 100 * float(column), 325 - 100 * float(line)}});
        m_slots[size_t(slot) - 1].button = button;
        if (place.isOpen) continue;
        button->setEnabled(false);
        addSprite(button, "UI/a/a209.png", middle(button));
    }
    for (const auto& [position, id] : formation.places) {
        const CCXMLData who = rowOf(id, ofFriends);
        // Unknown ids and positions outside the board get no portrait, though the count above
        // includes them.
        if (!who || position < 1 || position > 9) continue;
        Slot& place = m_slots[position - 1u];
        place.occupant = id;
        auto* portrait = makeIcon(who);
        add(place.button, portrait, middle(place.button))->setScale(0.68f);
        if (!ofFriends) CDialogButtonWidget::addGeneralTag(portrait, who.number("qualityType"));
    }

    const bool isSame = std::exchange(m_formationId, formation.id) == formation.id;
    // The choice survives an update of the same formation if its place is still open. Another
    // formation starts at its first open place.
    const int former = isSame ? m_selected : 0;
    // Without this, `select` would enable the button at the old choice even if that place is
    // closed now, and the loop below would not run.
    m_selected = 0;
    if (former && m_slots[size_t(former) - 1].isOpen) return select(former);
    for (int slot = 1; slot <= 9 && !m_selected; ++slot)
        if (m_slots[size_t(slot) - 1].isOpen) select(slot);
}
void FormationArrangement::select(int slot) {
    if (m_selected) m_slots[size_t(m_selected) - 1].button->setEnabled(true);
    m_selected = slot;
    m_slots[size_t(slot) - 1].button->setEnabled(false);
}
void FormationArrangement::OnClick(int slot) {
    select(slot);
    if (const uint32_t id = occupantOf(slot)) m_chosen(id);
}

int FormationArrangement::slotAt(CCPoint onScreen) const {
    for (size_t i = 0; i < m_slots.size(); ++i) {
        const CCMenuItem* button = m_slots[i].button;
        // `isOpen` is tested first, so no null button reaches `liesOn` before the first update.
        if (m_slots[i].isOpen && liesOn(button, onScreen)) return int(i) + 1;
    }
    return 0;
}
