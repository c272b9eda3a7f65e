/*
 * Builds a box in which the player chooses an amount. `addAmountBox` attaches it to a dialog, and
 * the caller then picks one layout. Each layout creates the menu first, because the buttons go
 * into it, and then adds plates, buttons and answers around the panel. The number itself is kept
 * by `AmountInput`, which OK asks for the final amount.
 */
#include "ui/AmountBox.h"

// The panel is initialised before `m_dialog`, in the order of the declarations, so it must use the
// parameter `dialog`. At z -1 it lies behind the dialog's children at 0.
AmountBox::AmountBox(Dialog& dialog, Rules rules, Callback<int> changed, Callback<int> chosen)
    : AmountInput(std::move(rules), std::move(changed)),
      panel(addSprite(&dialog, "UI/a/a145.png", {400, 240}, Middle, -1)),
      m_dialog(dialog),
      m_chosen(std::move(chosen)) {}
AmountBox* addAmountBox(Dialog& dialog, AmountInput::Rules rules, Callback<int> changed, Callback<int> chosen) {
    return add(&dialog, make<AmountBox>(dialog, std::move(rules), std::move(changed), std::move(chosen)));
}

AmountBox* AmountBox::inKhaki() {
    addMenu(make<MyMenuNotPass>());
    addPlate({290, 280});
    addField(&m_dialog,
             {.at = {168, 265}, .touchArea = {168, 265, 250, 35}, .anchor = BottomLeft, .size = 26, .most = 10}, Khaki);
    addSteps(menu, {464, 280}, {542, 280});
    addButton(menu, {Most, "c62", "dialog.cg.text16", {624, 280}, Khaki});
    addAnswers({0, "c48", "seatrade.sure", {288, 160}, Khaki}, {0, "c47", "seatrade.nosure", {518, 160}, Khaki});
    return this;
}
// Plus lies to the right of minus here, the other way round than in the other layouts. The field
// is a child of the plate, so its position counts from the plate's corner.
AmountBox* AmountBox::forSouls() {
    addMenu(make<MyMenuNotPass>());
    addField(addPlate({300, 300}), {.at = {130, 27}, .touchArea = {0, 0, 260, 55}, .most = 500});
    addSteps(menu, {545, 300}, {470, 300});
    addButton(menu, {Most, "c62", "generalsoul.inject1", {625, 300}, White, 16});
    addAnswers({0, {"c47", 3}, "generalsoul.inject3", {300, 150}, White, 16},
               {0, {"c47", 3}, "generalsoul.inject4", {500, 150}, White, 16});
    return this;
}
AmountBox* AmountBox::titled(const char* key, float y) {
    addMenu(make<MyMenuNotPass>());
    // The panel is centred at a height of 240, so adding half its height gives its top edge. For a
    // panel 300 points high, the title is at 240 + 150 - 12 = 378.
    m_dialog.addLabel(&m_dialog, game_str(key), {400, 240 + middle(panel).y - 12}, Straw, 14);
    addPlate({290, y});
    addSteps(menu, {460, y}, {535, y});
    addButton(menu, {Most, "c62", "dialog.cg.text16", {620, y}, White});
    addAnswers({0, "c47", "dialog.cg.text4", {320, 160}, White}, {0, "c47", "dialog.cg.text5", {480, 160}, White});
    return this;
}
AmountBox* AmountBox::inOldStyle(float y, OldField field) {
    addMenu(make<MyMenu>());
    addSprite(panel, "UI/a/a318.png", {150, 170});
    // `NoField` matches neither condition, so no field is added.
    if (field == KhakiField)
        addField(&m_dialog,
                 {.at = {168, 260}, .touchArea = {168, 265, 250, 35}, .anchor = BottomLeft, .size = 26, .most = 12},
                 Khaki);
    if (field == WhiteField)
        addField(panel, {.at = {150, 170}, .touchArea = {50, 150, 250, 50}, .size = 26, .most = 10});
    placeCaption(addButton(menu, {Plus, "c63", "", {450, 275}, White, 24}, "+"), {38, 30});
    placeCaption(addButton(menu, {Minus, "c63", "", {520, 275}, White, 24}, "-"), {38, 30});
    placeCaption(addButton(menu, {Most, "c62", "seatrade.max", {620, 275}, White}), {43, 30});
    // `addAnswers` also sets `sure`, so it must run before the loop below uses both buttons.
    CCMenuItem* cancel =
        addAnswers({0, "c47", "seatrade.sure", {300, y}, White}, {0, "c47", "seatrade.nosure", {500, y}, White});
    for (CCMenuItem* answer : {cancel, sure}) placeCaption(answer, {60, 27});
    m_dialog.addTextBtn(menu, {0, "c52", "", {650, 360}}, {&m_dialog, &Dialog::menuCloseCallback});
    return this;
}

void AmountBox::addMenu(CCMenu* empty) { menu = add(&m_dialog, empty, {}, 2); }
CCSprite* AmountBox::addPlate(CCPoint at) { return addSprite(&m_dialog, "UI/a/a318.png", at, Middle, -1); }
CCMenuItem* AmountBox::addAnswers(const Button& yes, const Button& no) {
    const auto choose = [this] {
        // Read the amount before closing, because `value` still takes a number from the text field
        // that was typed a moment ago.
        const int amount = value();
        m_dialog.menuCloseCallback();
        m_chosen(amount);
    };
    sure = m_dialog.addTextBtn(menu, yes, m_chosen ? Callback<CCObject*>(choose) : nullptr);
    return m_dialog.addTextBtn(menu, no, {&m_dialog, &Dialog::menuCloseCallback});
}
