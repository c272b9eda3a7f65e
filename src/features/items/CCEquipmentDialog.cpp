#include "features/items/CCEquipmentDialog.h"

#include "config/lookups/entries.h"
#include "engine/lastTouch.h"
#include "engine/Sound.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "features/items/CCExchangeEp.h"
#include "features/items/EqItemScroll1.h"
#include "features/items/ItemInfoPanel.h"
#include "features/items/MenuLayer.h"
#include "net/messages/generals.h"
#include "state/equipment.h"
#include "state/ItemStore.h"
#include "state/ownGeneral.h"
#include "ui/FadingText.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

static const DialogTab<CCEquipmentDialog> NAMELESS{Tab::Equipment};
static constexpr const char* AdornSound = "Sound/26-Adorn.mp3";
static constexpr CCRect SlotsArea{{301, 59}, {208, 377}};

enum { TakeOff = 1, TakeOffAll, Exchange, Wear, ListAll, ListSameType };

CCEquipmentDialog::CCEquipmentDialog() {
    m_generals = add(this, make<CCGeneralsPanel>(CCPoint{12, 11}), {12, 11});
    m_card = add(this, make<ItemInfoPanel>(), {143, 59});
    m_slots = add(this, make<MenuLayer>(), SlotsArea.origin);
    m_items = add(this, make<EqItemScroll1>(CCPoint{510, 59}), {510, 59});
    m_slots->setItemInfoPanel(m_card);
    m_slots->setOnType({this, &CCEquipmentDialog::listItems});
    m_items->setItemInfoPanel(m_card);
    m_generals->follow({m_slots, &MenuLayer::updateGeneralItems});

    auto* menu = add(this, make<MyMenuNotPass>(), {}, 100);
    static constexpr Button buttons[] = {{TakeOff, "c47", "eq.uneqitem", {220, 33}},
                                         {TakeOffAll, "c47", "eq.uneqall", {380, 33}},
                                         {Exchange, "c47", "eq.eqexchange", {540, 33}},
                                         {Wear, "c48", "eq.eqitem", {700, 33}}};
    addTextBtns(menu, buttons);
    const Frames tab{"c49_2.png", "c49_1.png", "c49_1.png"};
    m_allButton = addTextBtn(menu, {ListAll, tab, "eq.alleqitem", {565, 417}});
    m_sameTypeButton = addTextBtn(menu, {ListSameType, tab, "eq.sametypeeqitem", {672, 417}});
    addMultiLineLabel(this, game_str("eq.text1"), {150, 40}, {405, 73}, Leaf, AlignLeft, 15);

    if (!G::isloadGenerals) send(Packet_C2S_AllGeneralInfo());
    if (!G::isLoadItems) send(Packet_C2S_EquipmentLoadAll());
    when([] { return G::isloadGenerals && G::isLoadItems; }, &CCEquipmentDialog::loadGenerals);
}
void CCEquipmentDialog::onEnter() {
    CCDialogBase1::onEnter();
    Sound::preloadEffect(AdornSound);
}
void CCEquipmentDialog::onExit() {
    Sound::unloadEffect(AdornSound);
    CCDialogBase1::onExit();
}

void CCEquipmentDialog::loadGenerals() {
    listItems(0);
    m_generals->updateGenerals(G::generalList);
    schedule(&CCEquipmentDialog::checkItemStatus, 0.1f);
}
void CCEquipmentDialog::updateItems() {
    const uint32_t shown = m_card->getItemUid();
    m_slots->updateGeneralItems(m_generals->getSelected());
    for (const SGeneralInfo* general : G::generalList) m_generals->setGeneralEqNumIconStatus(general->generalId);
    listItems(m_listedType);
    // Show the item again, because `listItems` has put its own selection on the card.
    if (shown == m_slots->getSelected()) m_card->updateInfos(shown);
}
// Returns each stored or worn item with the general who wears it, 0 for nobody.
static std::vector<std::pair<uint32_t, uint32_t>> wearers() {
    std::vector<std::pair<uint32_t, uint32_t>> wearers;
    for (const ItemData* item : G::itemList)
        if (item->countdown.left() == 0) wearers.emplace_back(item->uniqueId, item->generalId);
    return wearers;
}
// Lists the stored equipment: only this type, or everything if `type` is 0. The player chooses a type by tapping one of
// the general's places for equipment. Pressing the tab `m_sameTypeButton` does nothing: the tab only shows that the
// list contains a single type.
void CCEquipmentDialog::listItems(int type) {
    m_listedType = type;
    m_allButton->setEnabled(type != 0);
    m_sameTypeButton->setEnabled(type == 0);
    m_items->updateItemList(type ? G::getEqItemsSameType(type) : G::getEqItems());
    m_shown = wearers();
}
// Updates the dialog when an item was added or removed, or when it has another wearer. The dialog can't rely on replies
// for this. If the player closes and reopens it before a reply arrives, the reply belongs to the closed dialog.
void CCEquipmentDialog::checkItemStatus(float) {
    if (m_shown != wearers()) updateItems();
    m_card->checkItemStatus(m_generals->getSelected());
}

void CCEquipmentDialog::OnClick(int tag) {
    switch (tag) {
        case TakeOff: return takeOff(m_slots->getSelected());
        case TakeOffAll:
            if (!G::getGeneralItems(m_generals->getSelected()).empty()) takeOff(AllWorn);
            return;
        case Exchange: addToScene(make<CCExchangeEp>(Callback<int>(this, &CCEquipmentDialog::exchanged)), 55); return;
        case Wear:
            // At the second tap of a double tap, the next piece may be selected.
            if (!isSecondTap()) equip(m_items->getSelected());
            return;
        case ListAll: return listItems(0);
    }
}

void CCEquipmentDialog::equip(uint32_t uniqueId) {
    const ItemData* item = ItemStore::find(uniqueId);
    auto* general = ownGeneral(m_generals->getSelected());
    if (!item || item->generalId || !general) return;  // a reply may have changed the item while the finger held it
    if (general->level < CCDataTools::getItemInfo(item->itemId).number("needLevel")) return showError("eq.error1", Red);
    change(Packet_C2S_EquipItem{general->generalId, uniqueId});
}
void CCEquipmentDialog::takeOff(uint32_t uniqueId) {
    const uint32_t generalId = m_generals->getSelected();
    const ItemData* item = ItemStore::find(uniqueId);
    if (uniqueId == AllWorn || (item && item->generalId == generalId))
        change(Packet_C2S_UnEquitItem{generalId, uniqueId});
}
void CCEquipmentDialog::change(const auto& message) {
    request(message, {S_2_C_ITEM_CHAGE_RES}, &CCEquipmentDialog::changed, Quietly);
    tellForceChange();
}
void CCEquipmentDialog::showError(const char* key, ccColor3B color) {
    add(this, makeFadingText(game_str(key), color), {320, 420});
}
void CCEquipmentDialog::changed() {
    m_isDropUnderWay = false;
    updateItems();
    static constexpr const char* answers[] = {"eq.eqsuc", "eq.eqfailed", "eq.uneqsuc", "eq.uneqfailed", "eq.errored"};
    const uint8_t result = G::eqChangeRes;
    if (result >= std::size(answers)) return;
    const bool isDone = result == Packet_S2C_ItemChangeRes::Worn || result == Packet_S2C_ItemChangeRes::TakenOff;
    showError(answers[result], isDone ? Leaf : Red);
    if (isDone) Sound::playEffect(AdornSound);
}
void CCEquipmentDialog::exchanged(int generalIndex) {
    m_generals->updateGenerals(G::generalList);
    m_generals->select(generalIndex);
    listItems(0);
}

// Dragging. In the storage, a vertical move scrolls the list, and a sideways move drags the piece.

bool CCEquipmentDialog::ccTouchBegan(CCTouch* touch) {
    const uint32_t stored = m_items->getOnSelectItem();
    m_isFromStore = stored != 0;
    m_drag.take(this, touch, m_isFromStore ? stored : m_slots->getOnSelectItem());
    if (!m_isFromStore) m_drag.loosen(15);
    return true;
}
void CCEquipmentDialog::ccTouchMoved(CCTouch* touch) {
    if (m_drag.move(touch) && m_isFromStore) m_items->forgetTouch();
}
void CCEquipmentDialog::ccTouchEnded(CCTouch* touch) {
    const uint32_t uniqueId = m_drag.taken();
    const bool isDropped = m_drag.drop() != 0;
    if (uniqueId == 0) return;
    const bool isOnSlots = SlotsArea.contains(inDesignPoints(touch->getLocation()));
    if (isDropped ? isOnSlots != m_isFromStore : !m_taps.noteSecondTap(uniqueId)) return;
    // Ignore a drop or double tap while the previous one is unanswered.
    if (m_isDropUnderWay && isAsking(S_2_C_ITEM_CHAGE_RES)) return;
    m_isFromStore ? equip(uniqueId) : takeOff(uniqueId);
    m_isDropUnderWay = isAsking(S_2_C_ITEM_CHAGE_RES);
}
