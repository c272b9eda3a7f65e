/*
 * Keeps the buttons of a list by id and moves the highlight from one to the next. It also has
 * helpers that draw parts of a general's entry. A derived list first adds its choices and then
 * calls `chooseFirst`, which takes the same path through `OnClick` as a tap, so `chosen` runs in
 * both cases.
 */
#include "features/handbook/HandBookList.h"

#include "config/lookups/types.h"
#include "ui/CDialogButtonWidget.h"

CCMenuItem* HandBookList::addChoice(int ident, const Frames& frames, CCPoint at) {
    // The first entry creates the menu and becomes the fallback for `chooseFirst`. In an empty
    // list the menu stays null and nothing is chosen.
    if (!m_menu) {
        m_menu = add(m_content, make<MyMenu>(), {}, 50);
        m_first = ident;
    }
    CCMenuItem* button = addTextBtn(m_menu, {ident, frames, "", at});
    m_itemMap.emplace(ident, button);
    return button;
}
void HandBookList::chooseFirst() {
    if (m_menu) OnClick(m_itemMap.contains(m_preferred) ? m_preferred : m_first);
}
void HandBookList::OnClick(int ident) {
    if (m_selectedItem) m_selectedItem->unselected();
    m_selectedItem = m_itemMap.at(ident);
    m_selectedItem->selected();
    chosen(ident);
}

void HandBookList::onEnter() {
    CCDialogViewUiExt::onEnter();
    // `std::exchange` clears the distance, so entering the scene again doesn't scroll a second
    // time.
    if (const float down = std::exchange(m_down, 0.f)) setContentOffset({0, minOffset().y + down});
}

CCSprite* addHandBookHead(CCNode* parent, CCXMLData general, CCPoint at, float side) {
    CCSprite* head = addPicture(parent, "Image/" + general.text("icon"), {.size = {side, side}, .at = at, .z = 1});
    CDialogButtonWidget::addGeneralTag(head, general.number("qualityType"));
    return head;
}
ccColor3B handBookColorOf(CCXMLData general) {
    return CCDataTools::getColorCCC3(CCDataTools::getQualityColor(general.number("qualityType")), White);
}
void addEvaluationCaption(Widgets& widgets, CCNode* plate, const std::string& text) {
    addSprite(plate, "UI/a/a820_2.png", {10, middle(plate).y});
    widgets.addLabel(plate, text, {370, middle(plate).y}, White, AlignLeft);
}
