/*
 * Shows up to ten formation icons in two columns, frames the chosen one and offers a button with a
 * changeable caption. The icons start hidden, and `updateFormationList` reveals those that the
 * player owns. A tap runs through `OnClick` to `choose` and then to the owner's callback, whereas
 * a direct call of `choose` moves the frame without calling back.
 */
#include "features/formations/FormationList.h"

FormationList::FormationList(Callback<> chosen, Callback<> pressed) : m_chosen(std::move(chosen)) {
    const CCSprite* back = addSprite(this, "UI/a/a108.png", {}, BottomLeft);
    const CCSize size = back->getContentSize();
    addLabel(this, game_str("dialog.formation.formationlist.title"), {size.width / 2, size.height - 10}, Straw, 14);
    m_menu = add(this, make<MyMenu>());
    for (int i = 0; i < Most; ++i) {
        const std::string icon = "UI/a/a211_" + to_str(i + 1) + ".png";
        auto* item = make<CCMenuItemSprite>(makeSprite(icon), makeSprite(icon),
                                            Callback<CCObject*>(this, &FormationList::menuBtnCallback));
        item->setTag(i + 1);
        show(item, false);
        // The fourth icon has i = 3 and goes to 95, 295.
        m_formationItems[size_t(i)] = add(m_menu, item, {35 + 60 * float(i % 2), 360 - 65 * float(i / 2)});
    }
    m_button =
        addTextBtn(m_menu, {0, "c47", "", {66, 30}, Cream}, [pressed = std::move(pressed)](CCObject*) { pressed(); });
}

void FormationList::updateFormationList(const std::set<uint32_t>& owned) {
    for (CCMenuItem* item : m_formationItems)
        if (owned.contains(uint32_t(item->getTag()))) show(item, true);
}
void FormationList::choose(uint32_t formationId) {
    m_formationId = formationId;
    discard(m_frame);
    // An id without an icon, like 0 or 11, is still stored, but must not index the array.
    if (formationId < 1 || formationId > Most) return;
    CCMenuItem* item = m_formationItems[formationId - 1];
    m_frame = addSpriteFrame(item, "d600.png", middle(item));
}
void FormationList::setButton(const std::string& caption, bool isShown) {
    getTextBtnLabel(m_button)->setString(caption);
    show(m_button, isShown);
}
void FormationList::OnClick(int id) {
    choose(uint32_t(id));
    // Comes after `choose`, so that `getFormationId` already returns the new id inside the
    // callback.
    m_chosen();
}
uint32_t FormationList::getOnTouchFomationId() const {
    const CCMenuItem* item = m_menu->getOnSelectItem();
    // The caption button has tag 0, so it counts as none too.
    return item ? uint32_t(item->getTag()) : 0;
}
