/*
 * Manages five places for utensils on two pages, one for combining and one for those in use, next
 * to a list of the stored ones. Buttons and dragging both end in put or take, which pick the
 * packet by the place's index. The record of worn items changes in moved, after the server has
 * accepted, and update then redraws list and places from that record. m_chosen belongs to the
 * buttons, m_dragFrom to the current touch.
 */
#include "features/items/CCGenralFightEq.h"

#include "features/items/ItemInfoPanel.h"
#include "features/items/ItemSlot.h"
#include "features/items/UtensilsScroll.h"
#include "net/messages/character.h"
#include "net/messages/smithy.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "state/PlayerQueries.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/disableUntilAnswered.h"

using namespace Protocol;

static const DialogTab<CCGenralFightEq> NAMELESS{Tab::Utensils};

CCGenralFightEq::CCGenralFightEq() {
    m_items = add(this, make<UtensilsScroll>(CCPoint{10, 10}), {10, 10}, 1);
    m_card = add(this, make<ItemInfoPanel>(), {633, 57}, 2);
    m_items->setItemInfoPanel(m_card);
    addSprite(this, "UI/a/a110.png", {493, 228}, Middle, 3);
    m_notices = add(this, make<CCNoticeLayer>(), {}, 50);

    m_equipPage = addPage("d731.png", "eq.utensils.notice");
    m_composePage = addPage("d733.png", "eq.utensils.notice1");
    const Frames green{"c48_1.png", "c48_2.png", "c47_3.png"}, brown{"c47", 3};
    // In the order of m_slots: the first two points lie on the combining page, the other three on
    // the page for use. The pages overlap on the screen, so points of different pages may be close
    // together.
    static constexpr CCPoint places[] = {{425, 230}, {563, 230}, {492, 300}, {425, 190}, {563, 190}};
    for (size_t i = 0; i < m_slots.size(); ++i) {
        m_slots[i] = make<ItemSlot>(ItemSlot::Style{.frame = "d730.png", .scale = 0.7f, .markZ = -1});
        m_slots[i]->setCallback([this, i] { choose(i); });
        add(i < FirstInUse ? m_composePage : m_equipPage, make<MyMenu>(), {}, 1)->addChild(m_slots[i]);
        m_slots[i]->setPosition(places[i]);
    }
    const auto addButton = [this](CCNode* page, const Button& button) {
        CCMenuItem* item = addTextBtn(add(page, make<MyMenu>(), {}, 20), button);
        item->setAnchorPoint(TopLeft);
        return item;
    };
    addButton(m_equipPage, {TakeOff, brown, "eq.uneqitem", {430, 61}, Straw, 22});
    addButton(m_equipPage, {PutOn, green, "eq.use", {675, 61}, Straw, 22});
    addButton(m_equipPage, {AutoUse, green, "eq.auto.use", {550, 61}});
    m_composeButton = addButton(m_composePage, {Compose, green, "eq.compose", {370, 61}, Straw, 22});
    addButton(m_composePage, {TakeOff, brown, "eq.back", {500, 61}, Straw, 22});
    addButton(m_composePage, {PutOn, green, "eq.utensils.put", {655, 61}, Straw, 22});
    const Frames look{"c200_1.png", "c200_2.png", "c200_2.png"};
    m_equipTab = addButton(this, {EquipTab, look, "eq.eqitem", {350, 440}});
    m_composeTab = addButton(this, {ComposeTab, look, "eq.compose", {457, 440}});
    // Needs the tabs and all slots, because showPage switches the tabs and choose goes through the
    // slots.
    showPage(EquipTab);

    // The request is skipped if the items are already there. The wait below covers both cases.
    if (!G::isLoadItems) send(Packet_C2S_EquipmentLoadAll());
    when([] { return G::isLoadItems; }, &CCGenralFightEq::update, Quietly);
}
CCNode* CCGenralFightEq::addPage(const char* back, const char* hintKey) {
    auto* page = add(this, make<CCNode>(), {}, 4);
    addSpriteFrame(page, back, {493, 228});
    CCSprite* plate = addSpriteFrame(page, "d732.png", {493, 100});
    addMultiLineLabel(plate, game_str(hintKey), {260, 50}, middle(plate), {115, 151, 148}, AlignLeft, 20);
    return page;
}
void CCGenralFightEq::showPage(int tab) {
    m_equipPage->setVisible(tab == EquipTab);
    m_composePage->setVisible(tab == ComposeTab);
    m_equipTab->setEnabled(tab != EquipTab);
    m_composeTab->setEnabled(tab != ComposeTab);
    // Drops the choice, which may be a place on the page that is now hidden. Otherwise the buttons
    // on the new page would act on a place that the player can't see.
    choose(Nowhere);
}
void CCGenralFightEq::update() {
    m_items->updateItemList(G::getUtensilsItems());
    for (size_t i = 0; i < m_slots.size(); ++i) m_slots[i]->hold(G::charInfo.wornItems[i]);
}
void CCGenralFightEq::notify(const char* key, const char* color) { m_notices->showMsg(key, color, {400, 240}); }
// Nowhere is 5, which matches no slot index, so it removes every mark. If the place is empty, the
// card keeps what it showed before.
void CCGenralFightEq::choose(size_t place) {
    m_chosen = place;
    for (size_t i = 0; i < m_slots.size(); ++i) m_slots[i]->mark(i == place);
    if (place != Nowhere && m_slots[place]->held()) m_card->updateInfos(m_slots[place]->held());
}

// Both pages use the tags PutOn and TakeOff, and the chosen place decides what they mean. The
// default case receives the two tab tags.
void CCGenralFightEq::OnClick(int tag) {
    switch (tag) {
        case PutOn: return put(m_chosen, m_items->getSelected());
        case TakeOff: return take(m_chosen);
        case AutoUse: return ask(game_str("eq.auto.text1"), {this, &CCGenralFightEq::composeAll});
        case Compose: return compose();
        default: showPage(tag);
    }
}

// Moves a utensil from the storage to a place.
void CCGenralFightEq::put(size_t place, uint32_t uniqueId) {
    const ItemData* item = ItemStore::find(uniqueId);
    if (place == Nowhere || !item) return;
    // The server counts the places in use from 0, so place 3 is sent as slot 1.
    if (place >= FirstInUse)
        return request(Packet_C2S_EquipGFItem{.slot = uint8_t(place - FirstInUse), .uniqueId = uniqueId},
                       {S_2_C_EQUIP_GF_ITEM}, [=, this] { moved(place, uniqueId, G::equipGFItem.result); });
    // Only places 0 and 1 get this far, so 1 - place is the other one of the pair. Two different
    // utensils can't be combined, and the second is refused here if its itemId differs.
    const ItemData* other = ItemStore::find(G::charInfo.wornItems[1 - place]);
    if (other && other->itemId != item->itemId) return notify("eq.utensils.notice2", "0xff0000");
    request(Packet_C2S_CompositePutInItem{.slot = uint8_t(place), .uniqueId = uniqueId}, {S_2_C_COMPOSITE_PUTIN_ITEM},
            [=, this] { moved(place, uniqueId, G::compositePutInItem.result); });
}
// The test for a full storage comes first, so its notice appears even if no place is chosen or the
// place is empty.
void CCGenralFightEq::take(size_t place) {
    if (isStoreFull()) return notify("eq.utensils.notice4", "0xff0000");
    // Nowhere must not be used as an index, because wornItems has no entry 5.
    const uint32_t uniqueId = place == Nowhere ? 0 : G::charInfo.wornItems[place];
    if (!uniqueId) return;
    if (place >= FirstInUse)
        request(Packet_C2S_UnEquipGFItem{uint8_t(place - FirstInUse)}, {S_2_C_UNEQUIP_GF_ITEM},
                [=, this] { moved(place, 0, G::unEquipGFItem.result); });
    else
        request(Packet_C2S_CompositeTakeOutItem{uint8_t(place), uniqueId}, {S_2_C_COMPOSITE_TAKEOUT_ITEM},
                [=, this] { moved(place, 0, G::compositeTakeOutItem.result); });
}
// Does nothing after a refusal, so the record and the slots stay as they were. A uniqueId of 0
// means that the place was emptied.
void CCGenralFightEq::moved(size_t place, uint32_t uniqueId, int result) {
    if (result != 0) return;
    const uint32_t before = std::exchange(G::charInfo.wornItems[place], uniqueId);
    // Adjusts the number of stored items by what left the place minus what entered it. Filling an
    // empty place gives 0 - 1 = -1, replacing a utensil gives 1 - 1 = 0, and taking one off gives
    // 1 - 0 = 1.
    ItemStore::countStored(int(before != 0) - int(uniqueId != 0));
    notify(uniqueId ? "eq.utensils.notice5" : "eq.utensils.notice7", "0x33cc00");
    m_adornSound.play();
    update();
}

// Works on the two combining places whatever is chosen, and does nothing unless both are filled. A
// lock on either utensil stops it.
void CCGenralFightEq::compose() {
    const auto& worn = G::charInfo.wornItems;
    const ItemData *one = ItemStore::find(worn[0]), *other = ItemStore::find(worn[1]);
    if (!one || !other) return;
    if (ItemStore::isLocked(*one) || ItemStore::isLocked(*other)) return notify("eq.locking.error1", "0xff0000");
    request(Packet_C2S_CompositeItem{{worn[0], worn[1]}}, {S_2_C_COMPOSITE_ITEM}, &CCGenralFightEq::composed, Quietly);
    disableUntilAnswered(m_composeButton, S_2_C_COMPOSITE_ITEM);
}
// Doesn't touch wornItems itself; update shows what the record contains by now.
void CCGenralFightEq::composed() {
    if (G::compositeItem.result != 0) return notify("eq.utensils.notice3", "0xff0000");
    CDialogButtonWidget::playAnimal(this, {494, 230}, 10, "JQHC_", 1.5f, 30);
    m_composeSound.play();
    update();
}
void CCGenralFightEq::composeAll() {
    // Must come before the clearing. The answer is gathered in the global message, and a second
    // tap while it is arriving would delete what has already been received.
    if (isAsking(S_2_C_UPDATE_ONE_KEY_COMPOSITE_ITEM)) return;
    G::g_oneKeyCompositeItemMsg.clear();  // delete the rest of an answer that was cut off
    request(Packet_C2S_OneKeyCompositeItem(), {S_2_C_UPDATE_ONE_KEY_COMPOSITE_ITEM}, &CCGenralFightEq::update, Quietly);
}

// Dragging. If the player drags a utensil off its place, it returns to the storage, wherever he drops it.
size_t CCGenralFightEq::placeUnder(const CCTouch* touch) const {
    for (size_t i = 0; i < m_slots.size(); ++i) {
        // A square of 74 around the slot's centre: (425, 230) covers x from 388 to 462 and y from
        // 193 to 267. The place at (425, 190) on the other page overlaps it, so hidden slots must
        // be skipped.
        const CCRect area{m_slots[i]->getPosition() - CCPoint{37, 37}, {74, 74}};
        if (m_slots[i]->isShown() && area.contains(inDesignPoints(touch->getLocation()))) return i;
    }
    return Nowhere;
}
bool CCGenralFightEq::ccTouchBegan(CCTouch* touch) {
    m_dragFrom = placeUnder(touch);
    // An empty place yields 0 and so offers nothing to drag.
    m_drag.take(this, touch, m_dragFrom == Nowhere ? m_items->getOnSelectItem() : m_slots[m_dragFrom]->held());
    return true;
}
void CCGenralFightEq::ccTouchMoved(CCTouch* touch) {
    const bool isFromStore = m_dragFrom == Nowhere;
    // Only a utensil from the list can have a target, since one from a place goes back wherever it
    // is dropped. Once the drag moves, the list gives up the touch.
    if (m_drag.move(touch, isFromStore && placeUnder(touch) != Nowhere) && isFromStore) m_items->forgetTouch();
}
void CCGenralFightEq::ccTouchEnded(CCTouch* touch) {
    const uint32_t uniqueId = m_drag.drop();
    if (!uniqueId) return;
    // A drop from the list beside all places passes Nowhere to put, which then does nothing.
    m_dragFrom == Nowhere ? put(placeUnder(touch), uniqueId) : take(m_dragFrom);
}
