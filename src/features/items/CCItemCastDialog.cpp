/*
 * Lets the player turn a piece of equipment into another one, using two materials and jades.
 * choose loads the details of a piece, and autoShowItemCast then fills the whole display from its
 * recipe: result, price and the first suitable materials. The slots hold the state, so cast,
 * showResult and the drop handlers read the piece and the materials from there and look the recipe
 * up again. After the server's answer an animation plays, and shown then brings the grid and the
 * slots up to date.
 */
#include "features/items/CCItemCastDialog.h"

#include <json/value.h>

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/equipment.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "features/general_growth/CCGetMethodDialog.h"
#include "features/items/CCItemCastScroll.h"
#include "features/items/ItemDetails.h"
#include "features/items/ItemInfoPanel.h"
#include "features/items/ItemSlot.h"
#include "net/messages/ancient_city.h"
#include "state/ItemStore.h"
#include "state/ItemType.h"
#include "state/Reward.h"
#include "state/smithy.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/colorOfQuality.h"
#include "ui/FrameAnimation.h"

using namespace Protocol;

static const Opens<CCItemCastDialog> NAMELESS{[] { addToScene(make<CCItemCastDialog>(0, nullptr)); }};
static constexpr ccColor3B Purple{211, 54, 239}, CastOrange{255, 104, 0};

// Returns an empty row if the piece is gone, so callers need just one test for both a missing
// piece and a missing recipe.
static CCXMLData castOf(uint32_t uniqueId) {
    const ItemData* item = ItemStore::find(uniqueId);
    return item ? CCDataTools::getItemCastXml(item->itemId) : CCXMLData();
}

CCItemCastDialog::CCItemCastDialog(uint32_t uniqueId, CCDialogBase1* opener) : m_opener(opener) {
    setTag(CCDialogBase1::KeepsTag);
    build();
    if (!G::isLoadItems) send(Packet_C2S_EquipmentLoadAll());
    await({S_2_C_SHOW_JADES_NUM}, &CCItemCastDialog::updateLongyu, EachTime);
    send(Packet_C2S_Show_jades_num());
    when([] { return G::isLoadItems; },
         [this, uniqueId] {
             listItems();
             choose(uniqueId);
         },
         Quietly);
}
void CCItemCastDialog::build() {
    addSprite(this, "UI/a/a107.png", {400, 240});
    addSpriteFrame(this, "d786.png", {400, 447});
    addPicture(this, "UI/a/a403.png", {.at = CCPoint{523, 220}, .placeholder = ""});
    m_items = add(this, make<CCItemCastScroll>(CCPoint{12, 10}), {12, 10});
    m_items->setFollower({this, &CCItemCastDialog::autoShowItemCast});

    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c52", "", {769, 449}}, {this, &CCItemCastDialog::menuCloseCallback});
    addTextBtn(menu, {Cast, "c232", "etched.zhuzao.text10", {660, 180}});
    m_places[Result].slot = add(this, make<ItemSlot>(ItemSlot::Style{.scale = 0.82f}), {359, 321}, 1);
    for (size_t i = 0; i < 3; ++i) {
        // The three places stand at x = 506, 596 and 686. The buttons created below use the last
        // two values, so each sits under its material.
        const float x = 506 + 90 * float(i);
        m_places[Source + i] = {add(this, make<ItemSlot>(ItemSlot::Style{.scale = 0.64f}), {x, 331}, 1),
                                addLabel(this, "", {x, 260}, White, 14)};
    }
    menu = add(this, make<MyMenu>(), {}, 1);
    for (int i = 0; i < 2; ++i)
        m_whereButtons[size_t(i)] =
            addLabelBtn(menu, WhereFirst + i, game_str("etched.zhuzao.text15"), {596 + 90 * float(i), 230}, Green, 15);

    const auto addCount = [](CCNode* parent, CCPoint at, ccColor3B color) {
        auto* count = add(parent, make<CCLabelBMFont>("", "fonts/arial16.fnt"), at);
        count->setAnchorPoint(LeftMiddle);
        count->setColor(color);
        return count;
    };
    m_purpleIcon = addSpriteFrame(this, "d753_1.png", {430, 180});
    m_orangeIcon = addSpriteFrame(this, "d754_1.png", {430, 180});
    m_cost = addCount(this, {450, 180}, White);
    m_jades = add(this, make<CCNode>());
    // Hidden until updateLongyu has received the amounts.
    m_jades->setVisible(false);
    addSpriteFrame(m_jades, "d753_1.png", {430, 150});
    m_purple = addCount(m_jades, {450, 150}, Purple);
    addSpriteFrame(m_jades, "d754_1.png", {520, 150});
    m_orange = addCount(m_jades, {540, 150}, CastOrange);
    static constexpr Caption captions[] = {{"etched.zhuzao.text2", {300, 180}, Cream, AlignLeft},
                                           {"etched.zhuzao.text3", {300, 150}, Cream, AlignLeft},
                                           {"etched.zhuzao.text4", {280, 60}, Cream, AlignLeft},
                                           {"etched.zhuzao.text5", {280, 40}, Cream, AlignLeft},
                                           {"etched.zhuzao.text6", {280, 20}, Cream, AlignLeft}};
    addCaptions(this, captions);
    // Brings the finished dialog into its empty state, so it must follow the creation of all
    // slots, labels and buttons.
    autoShowItemCast(0);
}
void CCItemCastDialog::onExit() {
    // The card is shared and not a child of this dialog, so it would stay on the screen.
    ItemInfoPanel::sharedItemInfoPanel()->close();
    Dialog::onExit();
}
void CCItemCastDialog::listItems() { m_items->updateItemList(G::getCanCastItems()); }
void CCItemCastDialog::updateLongyu() {
    m_jades->setVisible(true);
    m_purple->setString(to_str(G::clientPurpleNum));
    m_orange->setString(to_str(G::clientOrangeNum));
}

// A new piece of the same type and quality keeps the level. For any other piece, the level depends on the prices of
// strengthening the old and the new piece.
int CCItemCastDialog::levelAfter(const CCXMLData& from, const CCXMLData& to, int level) {
    const auto isSame = [&](const char* attribute) { return from.number(attribute) == to.number(attribute); };
    if (isSame("type") && isSame("qualityType")) return level;
    // The price is widened to 64 bits, because the sum over many steps may not fit into 32.
    const auto cost = [](const CCXMLData& item, int step) {
        return int64_t(CCDataTools::getStrengtheningCost(item, step));
    };
    // Adds up what the old piece has cost so far. Level 5 took four steps, from 1 to 4; at 10 each
    // that makes 40.
    int64_t paid = 0;
    for (int i = 1; i < level; ++i) paid += cost(from, i);
    // Spends that sum on the new piece, step by step. With 40 available and 15 per step, 25 and
    // then 10 remain, and the third step can't be paid, so the new level is 3. It stops at level -
    // 1 even if money is left, so a piece of level 2 or more loses at least one level here.
    int reached = 1;
    while ((paid -= cost(to, reached)) >= 0 && reached < level - 1) ++reached;
    return reached;
}

// True if the dialog offers a button that tells where to find this material. No table marks these materials.
static bool canBeFound(int itemId) { return itemId == 361 || itemId == 362 || (itemId >= 383 && itemId <= 389); }

void CCItemCastDialog::choose(uint32_t uniqueId) {
    // The details are fetched before the display is filled, because the strengthening level of the
    // piece comes from them.
    if (ItemStore::find(uniqueId)) withDetails(this, uniqueId, [this, uniqueId] { autoShowItemCast(uniqueId); });
}
void CCItemCastDialog::autoShowItemCast(uint32_t uniqueId) {
    // Everything is cleared first. With 0, or with a piece that has no recipe, the method stops
    // after that and leaves an empty dialog.
    for (const Place place : {Result, Source, First, Second}) fill(place, 0);
    for (const Place place : {Source, First, Second}) setName(place, 0);
    for (CCNode* node : {m_purpleIcon, m_orangeIcon, static_cast<CCNode*>(m_cost)}) node->setVisible(false);
    for (CCMenuItem* button : m_whereButtons) show(button, false);
    m_resultLevel = 1;
    const CCXMLData cast = castOf(uniqueId);
    if (!cast) return;
    const int resultId = cast.number("toItemId"), currency = cast.number("costType");
    // Without details the level stays at 1, as set above.
    if (const ItemStore::Details* details = ItemStore::findDetails(uniqueId))
        m_resultLevel = levelAfter(CCDataTools::getItemInfo(ItemStore::find(uniqueId)->itemId),
                                   CCDataTools::getItemInfo(resultId), details->strengthenLevel);
    m_purpleIcon->setVisible(currency == Reward::PurpleJade);
    m_orangeIcon->setVisible(currency == Reward::OrangeJade);
    // For any other kind of cost, both icons and the number stay hidden.
    m_cost->setVisible(currency == Reward::PurpleJade || currency == Reward::OrangeJade);
    m_cost->setString(cast.text("jugValue"));
    m_cost->setColor(currency == Reward::PurpleJade ? Purple : CastOrange);

    // The new piece doesn't exist in the store yet, so its slot shows a picture by item type and
    // holds no id.
    m_places[Result].slot->showPicture(resultId);
    fill(Source, uniqueId);
    setName(Source, ItemStore::find(uniqueId)->itemId);
    // Remembers the item on the first place, in case the recipe asks for the same material twice.
    // If both are type 361 and the player has items 11 and 12, the first place takes 11 and the
    // second skips it and takes 12. With only item 11, the second place shows just the name. The
    // piece itself and locked items are skipped as well.
    uint32_t used = 0;
    for (size_t i = 0; i < 2; ++i) {
        const int materialId = cast.number(i == 0 ? "itemId1" : "itemId2");
        const Place place = Place(First + i);
        setName(place, materialId);
        show(m_whereButtons[i], canBeFound(materialId));
        for (const ItemData* item : G::getCanCastItems()) {
            if (item->itemId != materialId || item->uniqueId == used || item->uniqueId == uniqueId ||
                ItemStore::isLocked(*item))
                continue;
            fill(place, used = item->uniqueId);
            break;
        }
    }
}
// Shows the name of the item that belongs on a place, even if the player doesn't have it. So he sees what is missing.
void CCItemCastDialog::setName(Place place, int itemId) {
    const CCXMLData item = CCDataTools::getItemInfo(itemId);
    CCLabel* name = m_places[place].name;
    name->setString(item.text("name"));
    name->setColor(colorOfQuality(item));
}
void CCItemCastDialog::fill(Place place, uint32_t uniqueId) {
    auto& [slot, name, glow] = m_places[place];
    slot->hold(uniqueId);
    // The old glow goes before the slot is examined, so refilling a place doesn't pile up
    // animations and an emptied place loses its glow.
    discard(glow);
    // Asks the slot and not the parameter: an item that no longer exists leaves the slot empty and
    // gets no glow.
    if (!slot->held() || place == Result) return;
    glow = add(this, make<CCSprite>(), {slot->getPosition().x, 295});
    glow->runAction(loopFrames("kw_zz_02_", 14, 1));
}
// Shows a card of the piece that the casting would create.
void CCItemCastDialog::showResult() {
    const uint32_t source = m_places[Source].slot->held();
    const CCXMLData cast = castOf(source);
    if (!cast) return;
    // Starts at level 0 and keeps it if the details are unknown. Otherwise the card combines the
    // new item type with the attributes and etchings of the old piece, at the level that
    // autoShowItemCast has worked out.
    ItemInfoPanel::Copy copy{.itemId = cast.number("toItemId"), .level = 0};
    if (const ItemStore::Details* details = ItemStore::findDetails(source)) {
        copy.level = m_resultLevel;
        copy.attrValues = details->attrValues;
        copy.etchIds = details->etchIds;
    }
    ItemInfoPanel::sharedItemInfoPanel()->showItem(copy, {420, 50});
}

// Dragging. A touch on an item also shows its card.
bool CCItemCastDialog::ccTouchBegan(CCTouch* touch) {
    static constexpr std::array cardX{420.f, 550.f, 640.f, 490.f};
    uint32_t taken = m_items->getOnSelectItem();
    float x = inDesignPoints(touch->getLocation()).x + 50;
    // A filled or empty slot under the finger overrides the item from the grid. Its card appears
    // at a fixed x, taken from cardX by place, and not beside the finger.
    for (const Place place : {Source, First, Second})
        if (const ItemSlot* slot = m_places[place].slot; slot->isUnder(touch)) taken = slot->held(), x = cardX[place];
    if (taken) ItemInfoPanel::sharedItemInfoPanel()->showItem(taken, {x, 50});
    // Shows a card only. It doesn't set `taken`, so the result can't be dragged.
    if (m_places[Result].slot->isUnder(touch)) showResult();
    m_drag.take(this, touch, taken);
    return true;
}
void CCItemCastDialog::ccTouchMoved(CCTouch* touch) {
    // Until the touch counts as a drag, the card stays open and the grid keeps the touch.
    if (!m_drag.move(touch)) return;
    m_items->forgetTouch();
    ItemInfoPanel::sharedItemInfoPanel()->close();
}
void CCItemCastDialog::ccTouchCancelled(CCTouch*) {
    m_drag.drop();
    ItemInfoPanel::sharedItemInfoPanel()->close();
}
void CCItemCastDialog::ccTouchEnded(CCTouch* touch) {
    // The id must be fetched before ccTouchCancelled runs, because that drops the drag as well and
    // the id would be lost.
    const uint32_t uniqueId = m_drag.drop();
    ccTouchCancelled(touch);
    const ItemData* item = ItemStore::find(uniqueId);
    if (!item) return;
    const CCPoint at = inDesignPoints(touch->getLocation());
    if (!ItemType::isEquipment(CCDataTools::getItemInfo(item->itemId).number("type")))
        return dropMaterial(uniqueId, at);
    // The upper right quarter counts as the target, not the single slots. A piece dropped there is
    // chosen; dropped anywhere else, even at (300, 300), it clears the dialog.
    const bool isOnPlaces = at.x > 400 && at.y > 240;
    if (isOnPlaces) m_adornSound.play();
    isOnPlaces ? choose(uniqueId) : autoShowItemCast(0);
}
void CCItemCastDialog::dropMaterial(uint32_t uniqueId, CCPoint at) {
    // Handles a material that already lies on a place. Only a drop in the lower left quarter takes
    // it out; at (500, 100) or back on the places it stays and the player gets a message.
    for (const Place place : {First, Second}) {
        if (m_places[place].slot->held() != uniqueId) continue;
        if (at.x < 400 && at.y < 240) return fill(place, 0);
        return toast(game_str("etched.zhuzao.text9"), Yellow);
    }
    if (at.x <= 400 || at.y <= 240) return;
    const CCXMLData cast = castOf(m_places[Source].slot->held());
    const int itemId = ItemStore::find(uniqueId)->itemId;
    if (!cast) return refuse("etched.zhuzao.text7");
    // The item type decides the place, not the exact point of the drop. If the recipe names the
    // same type twice, a dropped item goes to the first place and replaces what lay there.
    const bool isFirst = itemId == cast.number("itemId1");
    if (!isFirst && itemId != cast.number("itemId2")) return refuse("etched.zhuzao.text8");
    if (ItemStore::isLocked(*ItemStore::find(uniqueId))) return refuse("eq.locking.error1");
    fill(isFirst ? First : Second, uniqueId);
    m_adornSound.play();
}

void CCItemCastDialog::OnClick(int tag) {
    if (tag == Cast) return cast();
    Json::Value model;
    // The two buttons share this code and differ only in the recipe column. The piece on the
    // source place supplies the recipe at the moment of the tap.
    model["itemId"] = castOf(m_places[Source].slot->held()).number(tag == WhereFirst ? "itemId1" : "itemId2");
    CCGetMethodDialog::addDialogToScene(nullptr, model);
}
void CCItemCastDialog::cast() {
    const uint32_t source = m_places[Source].slot->held(), first = m_places[First].slot->held(),
                   second = m_places[Second].slot->held();
    // A second casting can't start while the first is unanswered, since both would use the same
    // items.
    if (isAsking(S_2_C_ETCHED_HOUSE_CASTING)) return;
    // The dialog may still show the piece that the previous casting has used up.
    const ItemData* piece = ItemStore::find(source);
    if (!piece) return refuse("etched.zhuzao.text13");
    // The piece is tested with isFullyLocked, the materials below with isLocked, so different
    // locks count for them.
    if (ItemStore::isFullyLocked(*piece)) return refuse("eq.locking.advancelock.rebuild");
    const CCXMLData cast = castOf(source);
    const int currency = cast.number("costType"), price = cast.number("jugValue");
    // Having exactly the price is enough. A cost of another type isn't compared here and is left
    // to the server's answer.
    if ((currency == Reward::PurpleJade && G::clientPurpleNum < price) ||
        (currency == Reward::OrangeJade && G::clientOrangeNum < price))
        return refuse("etched.zhuzao.text12");
    for (const uint32_t material : {first, second}) {
        // The slot may be empty, or its item may be gone or locked by now.
        const ItemData* item = ItemStore::find(material);
        if (!item) return refuse("etched.zhuzao.text11");
        if (ItemStore::isLocked(*item)) return refuse("eq.locking.error1");
    }

    // Above level 200, strengthening costs jades: 201 for level 201, 202 for level 202, and so on. The player loses the
    // jades of the levels that the new piece doesn't keep.
    const ItemStore::Details* details = ItemStore::findDetails(source);
    // Worked out before sending, because the details of the old piece are needed for it and the
    // piece may be gone when the answer comes.
    m_lostJades = 0;
    // From level 203 down to 201, the levels 202 and 203 are lost, which makes 405 jades. If the
    // new level is 150, counting starts at 201 and gives 201 + 202 + 203 = 606. Without details
    // the sum stays 0.
    for (int i = std::max(m_resultLevel, 200) + 1; details && i <= details->strengthenLevel; ++i) m_lostJades += i;
    // The dialog that opened this one must update its items, even if this one closes before the answer.
    if (m_opener)
        m_opener->when([source] { return !ItemStore::find(source); },
                       Callback<>(m_opener.get(), &CCDialogBase1::updateItems), Quietly);
    request(Packet_C2S_EtchedHouseCasting{{source, first, second}}, {S_2_C_ETCHED_HOUSE_CASTING},
            &CCItemCastDialog::arrived, Quietly);
}
// Leaves the slots alone while the animation plays. The refresh follows 1.2 seconds later, so the
// used items don't vanish from under it.
void CCItemCastDialog::arrived() {
    CDialogButtonWidget::playAnimal(this, {488, 322}, 19, "kw_zz_01_", 1.2f, 3);
    runAction(Do::sequence({Do::wait(1.2f), Do::call(this, &CCItemCastDialog::shown)}));
}
void CCItemCastDialog::shown() {
    if (m_lostJades > 0) toast(game_str("etched.zhuzao.text14", m_lostJades), Red);
    listItems();
    // If the piece is gone, the dialog returns to its empty state. If it still exists, it stays on
    // its place and only the materials are checked again.
    if (!ItemStore::find(m_places[Source].slot->held())) return autoShowItemCast(0);
    for (const Place place : {First, Second}) fill(place, m_places[place].slot->held());  // removes used materials
}
