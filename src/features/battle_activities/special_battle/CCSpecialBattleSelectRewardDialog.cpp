/*
 * Draws the options of one slot as a grid of cards, keeps a mark on the selected one, and hands
 * its index to the activity dialog when the player confirms. Cards, marks and options share one
 * numbering, the order of "rwardStr".
 */
#include "features/battle_activities/special_battle/CCSpecialBattleSelectRewardDialog.h"

#include "engine/Json.h"
#include "features/battle_activities/special_battle/CCSpecialBattleActivityDialog.h"
#include "features/battle_activities/special_battle/SpecialBattle.h"

void CCSpecialBattleSelectRewardDialog::OnInit() {
    PauseOpener();
    addSprite(this, "UI/a/a518.png", {400, 240});
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 1000);
    for (const Json::Value& option : jsonField(m_json, "rwardStr")) {
        // Read before this card's mark is added, so the first card gets 0.
        const int i = int(m_marks.size());
        CCSprite* plate = makeSprite("c54_1.png");
        plate->setScale(0.752137f);
        auto* card = make<CCMenuItemSprite>(plate, nullptr, Callback<CCObject*>([this, i] { markCard(i); }));
        // Four cards to a row: option 5 goes to column 1 of row 1, at {380, 250}.
        add(menu, card, {280 + 100 * float(i % 4), 350 - 100 * float(i / 4)}, 1)->setTag(i);
        const CCPoint centre = middle(card) - CCPoint{15, 15};
        addPicture(card, jsonText(option["img"]), {.size = {63, 63}, .at = centre});
        addLabel(card, jsonText(option["name"]) + "*" + jsonText(option["num"]), {middle(card).x, -20}, Green);
        m_marks.push_back(addSpriteFrame(card, "c51.png", centre, Middle, 666));
    }
    // Has to follow the loop, because `markCard` can only hide or show marks that exist already.
    // An index outside the list leaves no card marked.
    markCard(jsonNumber(jsonField(m_json, "curIndex")));
    addTextBtn(menu, {1, "c235", "dialog.specialBattle.text8", {400, 90}, SpecialBattle::Pale, 16});
}
void CCSpecialBattleSelectRewardDialog::markCard(int index) {
    m_selectedIndex = index;
    for (size_t i = 0; i < m_marks.size(); ++i) m_marks[i]->setVisible(int(i) == index);
}
void CCSpecialBattleSelectRewardDialog::OnClick(int) {
    if (auto* activity = CCSpecialBattleActivityDialog::pThis) activity->changeReward(m_selectedIndex);
    Close();
}
