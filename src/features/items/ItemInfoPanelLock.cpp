// The part of ItemInfoPanel that locks and unlocks items and their attributes.
#include "config/lookups/entries.h"
#include "engine/CCTextNode.h"
#include "features/items/CCEquipBindTypeDialog.h"
#include "features/items/ItemInfoPanel.h"
#include "state/CCDataUitls.h"
#include "state/equipment.h"
#include "state/ItemStore.h"
#include "state/ItemType.h"
#include "state/smithy.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"

// True for materials and vouchers. They can be locked whatever their quality, but the player can't choose between the
// simple and the full lock.
static bool isPlain(const CCXMLData& item) {
    const int type = item.number("type");
    return type == ItemType::Material || type == ItemType::Voucher;
}

// True while a change of the lock is under way. `bind` requests the item's details after each change, so their arrival
// ends it.
static bool isChanging(uint32_t uniqueId) {
    return Replies::isUnderWay(Protocol::written(Protocol::Packet_C2S_LoadSingleEquipmentInfo{uniqueId}));
}

ItemInfoPanel::Lock ItemInfoPanel::lock(uint32_t uniqueId) const {
    const ItemData* item = ItemStore::find(uniqueId);
    Details* details = ItemStore::findDetails(uniqueId);
    if (!item || !details || m_isShopUse) return NotLockable;
    const CCXMLData row = CCDataTools::getItemInfo(item->itemId);
    if (row.number("type") == ItemType::Chest) return NotLockable;
    if (!isPlain(row) && row.number("qualityType") <= 3) return NotLockable;
    if (ItemStore::isLocked(*details)) return details->lockSeconds < 0 ? Locked : Unlocking;
    return item->countdown.left() > 0 ? NotLockable : Unlocked;
}

void ItemInfoPanel::updateLockInfo() {
    static constexpr const char* keys[] = {"", "eq.unlock", "eq.lock", "eq.unlocking"};
    const Lock now = lock(m_uniqueId);
    // The change may have begun on another card that is closed now.
    if (isChanging(m_uniqueId))
        when([asked = m_uniqueId] { return !isChanging(asked); }, &ItemInfoPanel::updateLockInfo, Quietly);
    show(m_lockButton, now != NotLockable);
    unschedule(&ItemInfoPanel::updateTimer);
    if (now == NotLockable) return;
    m_lockIcon->setVisible(now == Locked || now == Unlocking);
    CCLabel* caption = getTextBtnLabel(m_lockButton);
    caption->setString(game_str(keys[now]));
    caption->setColor(colorOf(keys[now]));
    m_lockCountdown->setVisible(now == Unlocking);
    if (now != Unlocking) return;
    const int64_t left = ItemStore::findDetails(m_uniqueId)->unlocking().left();
    m_lockCountdown->setString(CCDataUitls::getTimeHourStr(int32_t(left)));
    schedule(&ItemInfoPanel::updateTimer, 1);
}

static bool isChoiceOfLock(uint32_t uniqueId) {
    const ItemData* item = ItemStore::find(uniqueId);
    return item && !isPlain(CCDataTools::getItemInfo(item->itemId));
}
void ItemInfoPanel::lockEquip() {
    const Lock now = lock(m_uniqueId);
    if (isChanging(m_uniqueId)) return toast(game_str("notice.socket.error2"), Yellow);
    if (now == Unlocked) {
        const auto agreed = [card = Weak<ItemInfoPanel>(this), asked = m_uniqueId] {
            if (card) card->bind(asked, Unlocked, uint8_t(G::s_selectEquipBindType));
        };
        addToScene(make<CCEquipBindTypeDialog>(isChoiceOfLock(m_uniqueId), agreed), 100);
    }
    if (now != Locked && now != Unlocking) return;
    CCOKDialog* box = ask([this, now, asked = m_uniqueId] {
        if (const Details* details = ItemStore::findDetails(asked)) bind(asked, now, details->bindType);
    });
    now == Locked ? box->setStr1(game_str("eq.ok.unlocking")) : box->setStr(game_str("eq.cancle.unlocking"));
}
// The same message locks an item, starts to unlock it, and cancels the unlocking. So don't send it if the lock has
// changed while the game was waiting for the player's confirmation.
void ItemInfoPanel::bind(uint32_t uniqueId, Lock before, uint8_t bindType) {
    if (lock(uniqueId) != before || isChanging(uniqueId)) return;
    await({S_2_C_EQUIP_BIND}, &ItemInfoPanel::updateLockInfo, Quietly);
    Protocol::send(Protocol::Packet_C2S_EquipBind{uniqueId, bindType});
    request(Protocol::Packet_C2S_LoadSingleEquipmentInfo{uniqueId}, {S_2_C_LOAD_SINGLE_EQUIPMENT_INFO},
            &ItemInfoPanel::updateLockInfo, Quietly);
}

// Recasting doesn't change ticked attributes. The player can tick at most two.
void ItemInfoPanel::toggleAttributeLock(size_t place) {
    bool* const locks[] = {&G::s_isLockAttri1, &G::s_isLockAttri2, &G::s_isLockAttri3};
    bool& lock = *locks[place];
    if (!lock && G::s_isLockAttri1 + G::s_isLockAttri2 + G::s_isLockAttri3 == 2) return;
    lock = !lock;
    tick(m_attributeLocks[place], lock);
}
