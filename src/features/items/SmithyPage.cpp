/*
 * Moves items between the grid and the slots, and changes the slots only after the server has
 * agreed. `putIn` and `takeOut` check the move and send it, `moved` writes the result into
 * `m_info`, and `load` then updates the grid and refills the slots through `updateInfo`. The first
 * slot added holds the item to recast, and any other shows the material. So a derived page must
 * add its slots in this order, and before the first `updateInfo`, which needs a chosen slot.
 */
#include "features/items/SmithyPage.h"

#include "config/lookups/entries.h"
#include "features/items/IntensifyItemScroll.h"
#include "features/items/ItemDetails.h"
#include "state/ItemStore.h"
#include "state/smithy.h"
#include "ui/CCNoticeLayer.h"

using namespace Protocol;

SmithyPage::SmithyPage(IntensifyItemScroll* items, ItemInfoPanel* card, CCNoticeLayer* notices)
    : m_items(items), m_card(card), m_notices(notices) {
    m_size = addSprite(this, "UI/a/a199.png", {}, BottomLeft)->getContentSize();
    addSpriteFrame(this, "d733.png", {m_size.width / 2, m_size.height / 2 + 70});
    m_slotMenu = add(this, make<MyMenu>(), {}, 1);
    m_menu = add(this, make<MyMenuNotPass>(), {}, 2);
    m_putInButton = addTextBtn(m_menu, {PutIn, "c47", "dialog.intensify.text17", {339, 20}, Cream});
    m_takeOutButton = addTextBtn(m_menu, {TakeOut, "c48", "dialog.intensify.text18", {339, 20}, Cream});
    // Both buttons lie at the same position. They stay hidden until `choose` shows the one that
    // fits the slot.
    for (CCMenuItem* button : {m_putInButton, m_takeOutButton}) show(button, false);
}
ItemSlot* SmithyPage::addSlot(const ItemSlot::Style& style, CCPoint at) {
    auto* slot = make<ItemSlot>(style);
    slot->setCallback([this, slot] { choose(slot); });
    m_slots.push_back(slot);
    if (!m_chosen) m_chosen = slot;
    return add(m_slotMenu, slot, at);
}

void SmithyPage::reload() {
    request(
        Packet_C2S_LoadRebuildInfo(), {S_2_C_REBUILD_EQUIPMENT_LOAD_INFO}, [this] { load(true); }, Quietly);
}
void SmithyPage::load(bool skipsLocked) {
    // The pages share the grid, so a hidden page must not replace its list.
    if (!isVisible()) return;
    m_items->updateItemList(
        G::getIntensifyItemsWithoutRebuild(int32_t(m_info.equipId), int32_t(m_info.materialId), skipsLocked));
    updateInfo();
    // The slots are filled at once and again when the grid has loaded, because `hold` leaves a
    // slot empty if ItemStore can't find its item.
    if (m_items->isLoading()) when([this] { return !m_items->isLoading(); }, &SmithyPage::updateInfo, Quietly);
}
void SmithyPage::updateInfo() {
    for (ItemSlot* slot : m_slots) slot->hold(uint32_t(slot == m_slots[0] ? m_info.equipId : m_info.materialId));
    choose(m_chosen);
}
void SmithyPage::choose(ItemSlot* chosen) {
    m_chosen = chosen;
    for (ItemSlot* slot : m_slots) slot->mark(slot == chosen);
    const uint32_t held = chosen->held();
    show(m_putInButton, !held);
    show(m_takeOutButton, held);
    // A hidden page still updates its marks and buttons, but doesn't show its piece.
    if (held && isVisible()) showPiece(held);
}

void SmithyPage::OnClick(int tag) {
    if (tag == PutIn) putIn(m_chosen, m_items->getSelected());
    if (tag == TakeOut) takeOut(m_chosen);
}
void SmithyPage::refuse(const char* key, const char* color) const { m_notices->showMsg(key, color, {400, 200}); }

bool SmithyPage::refusesItem(const ItemSlot* slot, uint32_t uniqueId) const {
    // Returns true after the message, so that a check can report and refuse in one expression.
    const auto refused = [this](const char* key) {
        refuse(key);
        return true;
    };
    const auto qualityOf = [](const ItemData* piece) {
        return CCDataTools::getItemInfo(piece->itemId).number("qualityType");
    };
    const ItemData *piece = ItemStore::find(uniqueId), *recast = ItemStore::find(uint32_t(m_info.equipId));
    if (!piece) return true;
    // Only the quality counts for the item to recast: 5 is refused, 6 is accepted. The rules below
    // are for the material.
    if (slot == m_slots[0]) return qualityOf(piece) <= 5 && refused("dialog.intensify.error11");
    // The material is compared with the item to recast, so that item must be in its slot first.
    if (!recast) return refused("dialog.intensify.error9");
    // This reads the details without a test for null. That is why `putIn` calls this method inside
    // `withDetails`.
    if (ItemStore::findDetails(uniqueId)->strengthenLevel > 1) return refused("dialog.intensify.error12");
    if (piece->generalId) return refused("dialog.intensify.error13");
    if (ItemStore::isLocked(*piece)) return refused("eq.locking.error1");
    return qualityOf(piece) != qualityOf(recast) && refused("dialog.intensify.error10");
}
// Both pages with slots send these requests through the grid, which they share. So each page also waits for the other
// page's requests.
bool SmithyPage::isBusy() const {
    return m_items->isAsking(S_2_C_REBUILD_EQUIPMENT_PUT_RET, S_2_C_REBUILD_EQUIPMENT_UNLOAD_RET,
                             S_2_C_REBUILD_EQUIPMENT_REBUILD_RET, S_2_C_REBUILD_EQUIPMENT_RESET_RET,
                             S_2_C_REBUILD_EQUIPMENT_UPDATE_RET);
}
void SmithyPage::putIn(ItemSlot* slot, uint32_t uniqueId) {
    if (isBusy()) return refuse("dialog.intensify.error1");
    if (awaitsDecision()) return tellToDecide();
    if (!ItemStore::find(uniqueId)) return;
    withDetails(this, uniqueId, [=, this] {
        // The details may arrive later, and another request may have begun since the first check.
        // The slot is chosen only after the item has passed.
        if (isBusy() || refusesItem(slot, uniqueId)) return;
        choose(slot);
        m_items->request(
            Packet_C2S_RebuildPutEquipment{uniqueId, numberOf(slot)}, {S_2_C_REBUILD_EQUIPMENT_PUT_RET},
            [=, this] { moved(slot, uniqueId, G::RebuildPutInRes); }, Quietly);
    });
}
void SmithyPage::takeOut(ItemSlot* slot) {
    if (isBusy()) return refuse("dialog.intensify.error1");
    if (awaitsDecision()) return tellToDecide();
    if (!slot->held()) return;
    choose(slot);
    m_items->request(
        Packet_C2S_RebuildEquipUnload{numberOf(slot)}, {S_2_C_REBUILD_EQUIPMENT_UNLOAD_RET},
        [=, this] { moved(slot, 0, G::RebuildGetOutRes); }, Quietly);
}
// Ends a move when the server has answered; an id of 0 empties the slot. `m_info` refers to
// `G::rebuildEqInfo`, so the new id is written to the game's shared copy and needn't be loaded
// again. After a refusal nothing is written, and the slots are loaded from the server.
void SmithyPage::moved(const ItemSlot* slot, uint32_t uniqueId, bool isDone) {
    if (!isDone) return reload();
    m_adornSound.play();
    (slot == m_slots[0] ? m_info.equipId : m_info.materialId) = uniqueId;
    load(false);
}
