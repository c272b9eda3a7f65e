// The part of ItemInfoPanel that fills the rows of the card.
#include <cmath>

#include "config/lookups/entries.h"
#include "config/lookups/equipment.h"
#include "config/lookups/types.h"
#include "features/items/CCItemShowArea.h"
#include "features/items/ItemDetails.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/campaign.h"
#include "state/equipment.h"
#include "state/ItemStore.h"
#include "state/ItemType.h"
#include "state/ownGeneral.h"
#include "state/smithy.h"
#include "ui/CheckBox.h"
#include "web/CCReourceManager.h"

// Colour of the effect value that addEffect writes. Green, red and white are kept for attributes
// and for limits.
static constexpr ccColor3B Orange{241, 162, 14};

// Halves go to the even neighbour in the default rounding mode: 2.5 gives "2" and 3.5 gives "4".
// The cast to an integer keeps a fraction out of the text.
static std::string rounded(double value) { return to_str(int64_t(std::nearbyint(value))); }
// The plus depends on the value before rounding, while a minus comes from the number itself. So
// 0.4 gives "+0", 0 gives "0" and -3.6 gives "-4".
static std::string signedNumber(double value) { return (value > 0 ? "+" : "") + rounded(value); }

// Starts with the details that ItemStore derives from the item and its level, then replaces the
// attributes and etchings with those of the copy. The order matters, because the first step fills
// the whole structure. The item counts as not owned, so a gift shows its own level.
void ItemInfoPanel::showItem(const Copy& copy) {
    Details details = ItemStore::detailsOf(copy.itemId, copy.level);
    details.attrValues = copy.attrValues;
    details.etchIds = copy.etchIds;
    const CCXMLData item = CCDataTools::getItemInfo(copy.itemId);
    fill(item, &details, false);
}
// Shows equipment with its values from the table of items. The row of the second effect shows how much each level adds
// to this effect.
void ItemInfoPanel::updateLocalInfos(int itemId) {
    const CCXMLData item = CCDataTools::getItemInfo(itemId);
    const Details details = ItemStore::detailsOf(itemId);
    clearRows();
    // This label belonged to the old rows. Without the reset, checkItemStatus could colour a label
    // that is no longer on the card if the new content has no row for the level.
    m_neededLevel = nullptr;
    setIcon(item ? "Image/" + item.text("icon") : "");
    fillEquipment(item, &details, nullptr, true);
}
// Fills the card before it is moved and shown. The last step is needed because close only hides
// the card.
void ItemInfoPanel::showItem(const Copy& copy, CCPoint at) {
    showItem(copy);
    moveTo(at);
    setVisible(true);
}

void ItemInfoPanel::updateInfosExt(Callback<> beforeCasting, uint32_t uniqueId, bool showNewValues,
                                   bool showAttributeLocks) {
    // updateInfos doesn't touch this callback, so it is still there when the card is filled a
    // second time after the details arrive.
    m_beforeCasting = std::move(beforeCasting);
    updateInfos(uniqueId, showNewValues, showAttributeLocks);
}
void ItemInfoPanel::updateInfos(uint32_t uniqueId, bool showNewValues, bool showAttributeLocks) {
    // The check boxes need VIP level 8 or higher. Their ticks are set below even while they are
    // hidden, so they match the global flags whenever they appear.
    const bool locksAttributes = showAttributeLocks && G::charInfo.vipLevel > 7;
    const bool isLocked[] = {G::s_isLockAttri1, G::s_isLockAttri2, G::s_isLockAttri3};
    for (size_t i = 0; i < 3; ++i) {
        show(m_attributeLocks[i], locksAttributes);
        tick(m_attributeLocks[i], isLocked[i]);
    }
    const ItemData* item = ItemStore::find(uniqueId);
    // Casting needs an owned item with an entry in the casting table, no countdown still running,
    // and a passed instance 17. A card for a shop never offers it.
    show(m_castButton, item && !m_isShopUse && CCDataTools::getItemCastXml(item->itemId) &&
                           item->countdown.left() == 0 && G::isPassInstance(17));
    // Close the list of chat channels. A tap on it would share the previous item.
    if (uniqueId != m_uniqueId) m_showArea->setVisible(false);
    // The largest id stands for "no item", as it does in a new card. It is set before
    // updateLockInfo, which reads it to decide about the lock button.
    m_uniqueId = item ? uniqueId : uint32_t(-1);
    fill(item ? CCDataTools::getItemInfo(item->itemId) : CCXMLData(), ItemStore::findDetails(uniqueId), true,
         showNewValues ? &G::rebuildEqInfo.results : nullptr);
    updateLockInfo();
    // Without details, the card has only captions for equipment so far. When the details arrive,
    // the same call runs again and stops at this line, because they can be found now. The
    // comparison of the ids drops a late answer if the card has moved on to another item.
    if (!item || ItemStore::findDetails(uniqueId)) return;
    withDetails(this, uniqueId, [=, this] {
        if (m_uniqueId == uniqueId) updateInfos(uniqueId, showNewValues, showAttributeLocks);
    });
}
void ItemInfoPanel::showItem(uint32_t uniqueId, CCPoint at) {
    updateInfos(uniqueId);
    moveTo(at);
    setVisible(true);
}

void ItemInfoPanel::showItem(const std::string& icon, const std::string& name, int count, bool isPrice) {
    clearRows();
    m_neededLevel = nullptr;
    // An empty item and zero ids hide the three etching buttons and remove the icons that the
    // previous item left on them.
    showEtchings({}, {});
    setIcon(icon);
    addRow("cailiao1.text1");
    addText(name);
    addRow(isPrice ? "cailiao1.textExt" : "cailiao1.text2");
    addNumber(to_str(count));
}

// Clears the card, then picks the layout by type: equipment, boxes and vouchers, or one shared
// layout for war items and the rest. `details` may be null, and each layout must cope with that.
// `newValues` matters only for equipment.
void ItemInfoPanel::fill(const CCXMLData& item, const Details* details, bool isOwn, const Three* newValues) {
    clearRows();
    m_neededLevel = nullptr;
    setIcon(item ? "Image/" + item.text("icon") : "");
    const int type = item.number("type");
    ItemType::isEquipment(type) && details ? showEtchings(item, details->etchIds) : showEtchings({}, {});
    if (ItemType::isEquipment(type)) return fillEquipment(item, details, newValues);
    if (type == ItemType::Chest || type == ItemType::Voucher) return fillBox(item, isOwn);
    const bool isTool = ItemType::isWarItem(type);
    addRow(isTool ? "jq1" : "cailiao.text1");
    addName(item);
    addRow(isTool ? "jq2" : "cailiao.text2");
    addNumber(to_str(item.number("level")));
    addRow(isTool ? "jq3" : "cailiao.text3");
    if (isTool) {
        // The value from the item's details goes first. The value from the table is used only if
        // there are no details.
        addEffect(item, rounded(details ? details->mainValue : item.decimal("effectValue")), 0, 30);
        addRow("jq4");
        addText(game_str("jq.limit"), Red);
    } else {
        addText(game_str("cailiao.limit"), Red);
        addMultiLineLabel(m_rows, item.child("Content").text("TextValue"), {150, 0}, {0, -170}, White, AlignCentre, 16);
    }
}

// `value` must come without a sign, since a plus is put before it: "120" appears as "+120". Both
// positions are offsets within the newest row.
void ItemInfoPanel::addEffect(const CCXMLData& item, const std::string& value, float nameX, float valueX) {
    addText(CCDataTools::getEffectType(item.number("effectType")).text("name"), White, nameX);
    addNumber("+" + value, Orange, valueX, LeftMiddle);
}

// `details` is null if the item's details are unknown.
void ItemInfoPanel::fillEquipment(const CCXMLData& item, const Details* details, const Three* newValues, bool isOffer) {
    // The captions of all eight rows are added even if the item or its details are unknown. So the
    // card keeps its layout, and only the values are missing until the details arrive.
    addRow("eq1");
    if (item) addName(item);
    const bool isKnown = item && details;
    addRow("eq2");
    if (isKnown) addText(to_str(details->strengthenLevel) + game_str("eq.lvl"));
    addRow("eq3");
    if (isKnown) m_neededLevel = addText(game_str("eq.limit") + item.text("needLevel") + game_str("eq.lvl"));
    addRow("eq4");
    if (isKnown) addEffect(item, isOffer ? item.text("effectValue") : rounded(details->mainValue), -5, 25);
    addRow("eq5");
    // The cast cuts off the fraction, while the main effect above is rounded. With 12.7 for both,
    // this row shows 12 and the row above shows 13.
    if (isKnown) addNumber(isOffer ? item.child("SubEffect").text("increase") : to_str(int32_t(details->subValue)));
    static constexpr const char* extraKeys[] = {"eq6", "eq7", "eq8"};
    for (size_t i = 0; i < 3; ++i) {
        addRow(extraKeys[i]);
        if (!isKnown) continue;
        const double value = details->attrValues[i];
        // Decided for each attribute separately: one that holds NoResult shows only its present
        // value, even if its neighbours have a change.
        const bool isCompared = newValues && (*newValues)[i] != Protocol::Packet_S2C_LoadRebuildInfo::NoResult;
        // A compared value moves left to make room for the picture at 15 and the change at 43.
        addNumber(signedNumber(value), value > 0 ? Green : White, isCompared ? -15 : 15);
        if (!isCompared) continue;
        const double change = (*newValues)[i];
        addSpriteFrame(m_row, "d748.png", {15, 0});
        // signedNumber gives zero no sign, so the plus is added here. A change of 0 appears as a
        // green "+0", 5 as a green "+5" and -3.2 as a red "-3".
        addNumber((change == 0 ? "+" : "") + signedNumber(change), change >= 0 ? Green : Red, 43);
    }
}

// A gift that the player owns shows the level at which he can open it. Other boxes show their own level.
void ItemInfoPanel::fillBox(const CCXMLData& item, bool isOwn) {
    const bool isGift = isOwn && item.number("boxType") == 1;
    addRow("baoxiang.text1");
    addName(item);
    addRow(isGift ? "baoxiang.text5" : "baoxiang.text2");
    if (isGift)
        addText(game_str("lvl.gift.text8", item.text("needLevel")));
    else
        addNumber(to_str(item.number("level")));
    addNote(item.child("Content").text("TextValue"));
}

// Shows the buttons only for an item with notches, and puts the icon of each etching on its
// button. An id of 0 means an empty notch.
void ItemInfoPanel::showEtchings(const CCXMLData& item, const std::array<uint32_t, 3>& etchIds) {
    constexpr int iconTag = 325;
    m_etchIds = etchIds;
    for (size_t i = 0; i < 3; ++i) {
        CCMenuItem* button = m_etchingButtons[i];
        show(button, item.number("hasNotch") != 0);
        // The old icon must go before the test for 0. Otherwise an empty notch would keep the
        // etching of the previous item. The tag set below lets the next call find the icon.
        button->removeChildByTag(iconTag);
        if (etchIds[i] == 0) continue;
        const std::string icon = "Image/Item/" + CCDataTools::getEtchIcon(EtchingKind::First + int(i), int(etchIds[i]));
        CCSprite* picture = add(button, CCReourceManager::spriteWithFile(icon), middle(button));
        picture->setScale(0.32f);
        picture->setTag(iconTag);
    }
}

// Call it after the card is filled, because each filling makes a new label. If the item needs
// level 40, a general at 39 turns the label red and one at 40 leaves it white. It is also white if
// the item or the general can't be found.
void ItemInfoPanel::checkItemStatus(uint32_t generalId) {
    if (!m_neededLevel) return;
    const ItemData* item = ItemStore::find(m_uniqueId);
    auto* general = ownGeneral(generalId);
    const bool isTooYoung =
        item && general && general->level < CCDataTools::getItemInfo(item->itemId).number("needLevel");
    m_neededLevel->setColor(isTooYoung ? Red : White);
}
