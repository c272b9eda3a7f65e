/*
 * Builds a panel with two soldier buttons, a description, a category and six grades, placed as the
 * derived class's Layout says. showTypes() fills the buttons and stores each type's id as the
 * button's tag. It then calls choose(), as a tap does through menuSoldierCallback(). choose()
 * reads the tag back and updates everything that depends on the selection.
 */
#include "features/general_training/SoldierTypesPanel.h"

#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "state/general_training.h"
#include "ui/Numbers.h"
#include "web/CCReourceManager.h"

SoldierTypesPanel::SoldierTypesPanel(const Layout& layout) {
    const CCSize size = addSprite(this, layout.back, {}, BottomLeft)->getContentSize();
    addLabel(this, game_str(layout.title), {size.width / 2, size.height - layout.titleDepth}, Straw, 14);
    m_menu = add(this, make<MyMenuNotPass>());
    m_types = {addType(layout.first), addType(layout.second)};
    m_descriptionLabel = addMultiLineLabel(this, "", layout.descriptionBox, layout.description, Straw, AlignLeft, 15);

    CCNode* plate = addSprite(this, "UI/a/a226.png", layout.category);
    addLabel(plate, game_str("dialog.general.soldierpanel.soldiertype"), {60, middle(plate).y}, Cream);
    m_categoryLabel = addLabel(plate, "", {160, middle(plate).y}, Leaf);
    static constexpr const char* captions[SoldierGrades::Count] = {
        "dialog.general.soldierpanel.property0", "dialog.general.soldierpanel.property1",
        "dialog.general.soldierpanel.property2", "dialog.general.soldierpanel.property3",
        "dialog.general.soldierpanel.property4", "dialog.general.soldierpanel.property5"};
    for (int i = 0; i < SoldierGrades::Count; ++i) {
        // Two columns and three rows, filled row by row. With a step of {108, -30}, cell 3 is in
        // column 1 and row 1, so it is moved by {108, -30}. The integer division i / 2 gives the
        // row.
        const CCPoint at{layout.gradeStep.x * float(i % 2), layout.gradeStep.y * float(i / 2)};
        CCSprite* cell = addSprite(this, "UI/a/a227.png", layout.grades + at);
        addLabel(cell, game_str(captions[i]), {32, middle(cell).y}, Cream);
        m_grades[i] = addNumber(cell, {72, middle(cell).y});
    }
}
// The tag 0 is a placeholder until showTypes() sets the type, so choose() must not run before
// that.
SoldierTypesPanel::Type SoldierTypesPanel::addType(CCPoint at) {
    CCMenuItem* button = addTextBtn(m_menu, {0, {"c205_1.png", "c205_2.png", "c205_2.png"}, "", at},
                                    {this, &SoldierTypesPanel::menuSoldierCallback});
    return {button, addLabel(button, "", {middle(button).x, 23}, White, 15)};
}

void SoldierTypesPanel::showTypes(uint32_t first, uint32_t second, size_t chosen) {
    const uint32_t types[] = {first, second};
    for (size_t i = 0; i < m_types.size(); ++i) {
        auto& [button, name, picture] = m_types[i];
        // The buttons are used again for each general, so the old picture has to go before a new
        // one is added. A type without an entry gets no picture.
        discard(picture);
        const CCXMLData soldier = CCDataTools::getSoldierInfo(int(types[i]));
        if (soldier)
            picture = add(button, CCReourceManager::spriteWithFile(SoldierGrades::pictureOf(soldier)),
                          middle(button) + CCPoint{0, 10});
        name->setString(soldier.text("name"));
        button->setTag(int(types[i]));
    }
    // A virtual call: a derived class that overrides choose() also gets to react when the types
    // are filled in, not just on a tap. The tags must be set by now.
    choose(m_types[chosen].button);
}
void SoldierTypesPanel::menuSoldierCallback(CCObject* sender) {
    // Blocks taps alone. showTypes() calls choose() directly and still works while the flag is
    // false.
    if (G::g_reinforcedMenu) choose(static_cast<CCMenuItem*>(sender));
}
void SoldierTypesPanel::choose(CCMenuItem* button) {
    // Disables the selected button and enables the other one, so a tap can only switch to the
    // other type.
    for (const Type& type : m_types) type.button->setEnabled(type.button != button);
    m_shownType = uint32_t(button->getTag());
    m_shownPlace = button == m_types[0].button ? 0 : 1;
    const CCXMLData soldier = CCDataTools::getSoldierInfo(int(m_shownType));
    m_categoryLabel->setString(CCDataTools::getSoldierType(soldier.number("type")).text("name"));
    m_descriptionLabel->setString(soldier.child("Content").text("TextValue"));
    m_grades.show(soldier);
}
