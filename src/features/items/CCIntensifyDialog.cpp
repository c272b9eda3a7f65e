/*
 * Holds three pages that share one grid of items, one card and one notice layer, and shows one
 * page at a time. Visibility is the state: slotPage derives the open page from it, and loading and
 * dragging follow that answer. The strengthening page takes its piece from the grid's selection,
 * while the other two have slots that are filled by dragging. The stones page opens late, after
 * replies from the server and any recasting that is still under way.
 */
#include "features/items/CCIntensifyDialog.h"

#include <algorithm>

#include "features/items/CCEquipAppend.h"
#include "features/items/CCRebuildEqPanel.h"
#include "features/items/IntensifyItemScroll.h"
#include "features/items/IntensifyPanel.h"
#include "net/messages/ancient_city.h"
#include "net/messages/smithy.h"
#include "state/equipment.h"
#include "ui/CCNoticeLayer.h"

using namespace Protocol;

static const DialogTab<CCIntensifyDialog> NAMELESS{Tab::Smithy};

CCIntensifyDialog::CCIntensifyDialog() {
    m_notices = add(this, make<CCNoticeLayer>(), {}, 5);
    m_card = add(this, make<ItemInfoPanel>(), {632, 60});
    // Starts at the index that onExit saved, so the grid returns to the same piece when the dialog
    // is opened again.
    m_items = add(this, make<IntensifyItemScroll>(CCPoint{12, 10}, G::intensifyIndex), {12, 10});
    constexpr CCPoint page{371, 10};
    // The pages receive the grid, the card and the notices as pointers, so those must be created
    // first.
    m_strengthening = add(this, make<IntensifyPanel>(m_items, m_notices), page);
    m_recasting = add(this, make<CCRebuildEqPanel>(m_items, m_card, m_notices), page);
    m_stones = add(this, make<CCEquipAppend>(m_items, m_card, m_notices), page);
    m_items->setItemInfoPanel(m_card);
    m_items->setFollower({m_strengthening, &IntensifyPanel::updateCost});

    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 1),
               {ToEquipment, "c47", "dialog.intensify.toeq", {190, 40}, Cream});
    m_tabs = add(this, make<MyMenuNotPass>(), {}, 2);
    const auto addTab = [this](int tag, const char* key, float x) {
        CCMenuItemSprite* tab =
            addTextBtn(m_tabs, {tag, {"c314_1.png", "c314_1.png", "c314_1.png"}, key, {x, 408}, Cream, 22});
        tab->getLook(CCMenuItemSprite::Disabled)->setOpacity(100);
    };
    addTab(Strengthening, "dialog.intensify.strength", 414);
    // Players of level 100 or more get these two tabs; at level 99 only strengthening is offered.
    if (G::mainLevel() > 99) {
        addTab(Recasting, "dialog.intensify.rebuildeq1", 496);
        addTab(Stones, "dialog.intensify.appendEq", 578);
    }
    showPage(Strengthening);

    if (!G::isLoadItems) send(Packet_C2S_EquipmentLoadAll());
    send(Packet_C2S_Show_jades_num());
    when([] { return G::isLoadItems; }, &CCIntensifyDialog::updateItems);
}
void CCIntensifyDialog::onExit() {
    m_stones->updateCallback();
    G::intensifyIndex = m_items->getSelectedIndex();
    CCDialogBase1::onExit();
}

// A page with slots loads the grid itself. Only the strengthening page leaves it to this method,
// which then waits for loaded items.
void CCIntensifyDialog::updateItems() {
    if (SmithyPage* page = slotPage()) return page->load(true);
    if (G::isLoadItems) m_items->updateItemList(G::getIntensifyItems());
}
SmithyPage* CCIntensifyDialog::slotPage() const {
    if (m_recasting->isVisible()) return m_recasting;
    return m_stones->isVisible() ? m_stones : nullptr;
}
void CCIntensifyDialog::showPage(int tag) {
    m_drag.drop();  // the slots of the previous page disappear
    m_strengthening->setVisible(tag == Strengthening);
    m_recasting->setVisible(tag == Recasting);
    m_stones->setVisible(tag == Stones);
    // The tab of the open page is disabled. The cast relies on m_tabs containing nothing but the
    // tabs, which is why the button to the equipment sits in a menu of its own.
    for (CCNode* tab : m_tabs->getChildren()) static_cast<CCMenuItem*>(tab)->setEnabled(tab->getTag() != tag);
}

void CCIntensifyDialog::OnClick(int tag) {
    m_stones->updateCallback();
    // Set at every press, so that openStones can tell whether the player has gone elsewhere in the
    // meantime.
    m_wanted = tag;
    switch (tag) {
        // The removal comes last, because nothing may use this dialog afterwards.
        case ToEquipment: openTab(Tab::Equipment, rowWithout(Tab::GeneralRewards)); return removeFromParent();
        case Strengthening: showPage(tag); return updateItems();
        case Recasting: showPage(tag); return m_recasting->reload();
        case Stones:
            // The wait is set up before the two packets are sent. Until openStones runs, the
            // previous page stays open and usable.
            await({S_2_C_BUY_BUSSINESS_MAN, S_2_C_REBUILD_EQUIPMENT_LOAD_INFO}, &CCIntensifyDialog::openStones,
                  Quietly);
            send(Packet_C2S_BuyBussinessMan());
            return send(Packet_C2S_LoadRebuildInfo());
    }
}
void CCIntensifyDialog::openStones() {
    if (m_wanted != Stones) return;
    // A recasting may still be unanswered. Wait for it, because its result decides whether the stones page can open.
    const auto isReady = [this] { return !m_recasting->isBusy(); };
    // Comes back through the same method, so m_wanted is tested again after the wait.
    if (!isReady()) return when(isReady, &CCIntensifyDialog::openStones, Quietly);
    const Packet_S2C_LoadRebuildInfo& info = G::rebuildEqInfo;
    // One change above -50 is enough to keep the stones page closed. A value of exactly -50
    // doesn't block it.
    if (std::ranges::any_of(info.results, [](double change) { return change > -50; }))
        return m_notices->showMsg("dialog.intensify.appendError3", "0xffff00", {400, 200});
    // Must precede updateItems, which loads for whichever page is visible.
    showPage(Stones);
    updateItems();
}

// Dragging. It works only on the two pages with slots.

// The recasting page and the stones page show their first slot at different positions. On both pages, a piece from the
// grid can be dropped at either position.
ItemSlot* CCIntensifyDialog::slotUnder(const CCTouch* touch, bool isDrop) const {
    constexpr CCRect recast{{425, 230}, {76, 76}}, material{{532, 238}, {65, 65}}, stone{{462, 284}, {76, 76}};
    const CCPoint at = inDesignPoints(touch->getLocation());
    const SmithyPage* page = slotPage();
    if (!page) return nullptr;
    const bool recasts = page == m_recasting;
    // Tested first, because the area of the material overlaps the one called stone: a drop at
    // (535, 290) lies in both. If the material slot is disabled, that point counts for slot 0.
    if (recasts && material.contains(at) && page->slot(1)->isEnabled()) return page->slot(1);
    const bool isOnOwn = (recasts ? recast : stone).contains(at), isOnOther = (recasts ? stone : recast).contains(at);
    return isOnOwn || (isDrop && isOnOther) ? page->slot(0) : nullptr;
}
bool CCIntensifyDialog::ccTouchBegan(CCTouch* touch) {
    m_dragSlot = slotUnder(touch, false);
    // On the strengthening page there are no slots, so 0 is passed and no drag can start.
    m_drag.take(this, touch, m_dragSlot ? m_dragSlot->held() : slotPage() ? m_items->getOnSelectItem() : 0);
    return true;
}
void CCIntensifyDialog::ccTouchMoved(CCTouch* touch) {
    if (m_drag.move(touch, slotUnder(touch, true)) && !m_dragSlot) m_items->forgetTouch();
}
void CCIntensifyDialog::ccTouchEnded(CCTouch* touch) {
    const uint32_t uniqueId = m_drag.drop();
    SmithyPage* page = slotPage();
    const Packet_S2C_LoadRebuildInfo& info = G::rebuildEqInfo;
    // While recasting results are waiting for a decision, nothing can be put in or taken out.
    if (!uniqueId || !page || info.hasResults()) return;
    if (!m_dragSlot) {
        if (ItemSlot* target = slotUnder(touch, true)) page->putIn(target, uniqueId);
        return;
    }
    // On the recasting page, a piece dropped back on its own slot stays there. On the stones page
    // it is taken out wherever it is dropped.
    if (page == m_recasting && slotUnder(touch, false) == m_dragSlot) return;
    if (m_dragSlot == m_recasting->slot(0) && info.results[0] != info.NoResult)
        return m_notices->showMsg("dialog.intensify.error16", "0xff0000", {400, 200});
    page->takeOut(m_dragSlot);
}
