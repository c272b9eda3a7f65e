#include "features/items/CCIntensifyDialog.h"

#include <algorithm>

#include "app/GlobelValue.h"
#include "features/items/CCEquipAppend.h"
#include "features/items/CCRebuildEqPanel.h"
#include "features/items/IntensifyItemScroll.h"
#include "features/items/IntensifyPanel.h"
#include "net/messages/ancient_city.h"
#include "net/messages/smithy.h"

using namespace Protocol;

static const DialogTab<CCIntensifyDialog> NAMELESS{5};

CCIntensifyDialog::CCIntensifyDialog() {
    m_card = add(this, make<ItemInfoPanel>(), {632, 60});
    m_items = add(this, make<IntensifyItemScroll>(CCPoint{12, 10}, GlobelValue::intensifyIndex), {12, 10});
    constexpr CCPoint page{371, 10};
    m_strengthening = add(this, make<IntensifyPanel>(m_items), page);
    m_recasting = add(this, make<CCRebuildEqPanel>(m_items, m_card), page);
    m_stones = add(this, make<CCEquipAppend>(m_items, m_card), page);
    m_items->setItemInfoPanel(m_card);
    m_items->setFollower({m_strengthening, &IntensifyPanel::updateCost});

    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 1),
               {ToEquipment, "c47", "dialog.intensify.toeq", {190, 40}, Cream});
    m_tabs = add(this, make<MyMenuNotPass>(), {}, 2);
    const Frames look{"c314_1.png", "c314_1.png", "c314_1.png"};
    addTextBtn(m_tabs, {Strengthening, look, "dialog.intensify.strength", {414, 408}, Cream});
    if (GlobelValue::buildingLevel(0) > 99) {
        addTextBtn(m_tabs, {Recasting, look, "dialog.intensify.rebuildeq1", {496, 408}, Cream});
        addTextBtn(m_tabs, {Stones, look, "dialog.intensify.appendEq", {578, 408}, Cream});
    }
    showPage(Strengthening);

    if (!GlobelValue::isLoadItems) send(Packet_C2S_EquipmentLoadAll());
    send(Packet_C2S_Show_jades_num());
    when([] { return GlobelValue::isLoadItems; }, &CCIntensifyDialog::updateItems);
}
void CCIntensifyDialog::onExit() {
    m_stones->updateCallback();
    GlobelValue::intensifyIndex = m_items->getSelectedIndex();
    CCDialogBase1::onExit();
}

void CCIntensifyDialog::updateItems() {
    if (SmithyPage* page = slotPage()) return page->load();
    if (GlobelValue::isLoadItems) m_items->updateItemList(GlobelValue::getIntensifyItems());
}
SmithyPage* CCIntensifyDialog::slotPage() const {
    if (m_recasting->isVisible()) return m_recasting;
    return m_stones->isVisible() ? m_stones : nullptr;
}
void CCIntensifyDialog::showPage(int tag) {
    m_strengthening->setVisible(tag == Strengthening);
    m_recasting->setVisible(tag == Recasting);
    m_stones->setVisible(tag == Stones);
    for (CCNode* node : m_tabs->getChildren()) {
        auto* button = static_cast<CCMenuItem*>(node);
        button->setEnabled(button->getTag() != tag);
        getTextBtnLabel(button)->setColor(button->isEnabled() ? Cream : ccColor3B{128, 128, 128});
    }
}

void CCIntensifyDialog::OnClick(int tag) {
    m_stones->updateCallback();
    switch (tag) {
        case ToEquipment: openTab("0", {"13", "14", "0", "15", "16", "17"}); return removeFromParent();
        case Strengthening: showPage(tag); return updateItems();
        case Recasting:
            showPage(tag);
            return request(Packet_C2S_LoadRebuildInfo(), {S_2_C_REBUILD_EQUIPMENT_LOAD_INFO},
                           &CCIntensifyDialog::updateItems);
        case Stones:
            await({S_2_C_BUY_BUSSINESS_MAN, S_2_C_REBUILD_EQUIPMENT_LOAD_INFO}, &CCIntensifyDialog::openStones);
            send(Packet_C2S_BuyBussinessMan());
            return send(Packet_C2S_LoadRebuildInfo());
    }
}
void CCIntensifyDialog::openStones() {
    if (GlobelValue::rebuildEqInfo.hasResults())
        return toast(game_str("dialog.intensify.appendError3"), Yellow, {400, 200});
    showPage(Stones);
    updateItems();
}

// Dragging. Nothing leaves its place while there are no slots.
bool CCIntensifyDialog::ccTouchBegan(CCTouch* touch) {
    SmithyPage* page = slotPage();
    m_dragSlot = page ? page->slotUnder(touch) : nullptr;
    m_drag.take(this, touch, m_dragSlot ? m_dragSlot->held() : page ? m_items->getOnSelectItem() : 0);
    return true;
}
void CCIntensifyDialog::ccTouchMoved(CCTouch* touch) {
    if (m_drag.move(touch) && !m_dragSlot) m_items->forgetTouch();
}
void CCIntensifyDialog::ccTouchEnded(CCTouch* touch) {
    const uint32_t uniqueId = m_drag.drop();
    SmithyPage* page = slotPage();
    if (!uniqueId || !page) return;
    ItemSlot* target = page->slotUnder(touch);
    const bool isBack = target == m_dragSlot && page == m_recasting;
    if (m_dragSlot && !isBack) page->takeOut(m_dragSlot);
    if (!m_dragSlot && target) page->putIn(target, uniqueId);
}
