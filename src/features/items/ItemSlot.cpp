#include "features/items/ItemSlot.h"

#include "app/ItemStore.h"
#include "config/lookups/entries.h"
#include "ui/IconGrid.h"

static CCSprite* lookOf(const char* frame) { return frame ? makeSprite(frame) : make<CCSprite>(); }
static CCSprite* disabledLook(const char* frame, const char* mark) {
    if (!mark) return nullptr;
    CCSprite* look = lookOf(frame);
    addSpriteFrame(look, mark, middle(look));
    return look;
}

ItemSlot::ItemSlot(const char* frame, float side, const char* disabledMark)
    : CCMenuItemSprite(lookOf(frame), lookOf(frame), disabledLook(frame, disabledMark), nullptr),
      m_side(side),
      m_tellsWearer(frame) {
    if (!frame) setContentSize({side, side});
}

void ItemSlot::hold(uint32_t uniqueId) {
    const ItemData* item = ItemStore::find(uniqueId);
    m_uniqueId = item ? uniqueId : 0;
    showPicture(item ? item->itemId : 0);
    if (!m_picture || !m_tellsWearer || item->generalId == 0) return;
    if (const CCXMLData general = CCDataTools::getGeneralInfo(item->generalId)) IconGrid::addName(m_picture, general);
}
void ItemSlot::showPicture(int itemId) {
    if (m_picture) std::exchange(m_picture, nullptr)->removeFromParent();
    if (const CCXMLData item = CCDataTools::getItemInfo(itemId))
        m_picture = addPicture(this, "Image/" + item.text("icon"), m_side);
}
void ItemSlot::mark(bool isMarked, const char* frame) {
    if (m_mark) std::exchange(m_mark, nullptr)->removeFromParent();
    if (!isMarked) return;
    m_mark = addSpriteFrame(this, frame, middle(this), Middle, 2);
    m_mark->setScale((getContentSize().width + 4) / m_mark->getContentSize().width);
}

bool ItemSlot::isUnder(const CCTouch* touch) const {
    return CCRect{{}, getContentSize()}.contains(convertToNodeSpace(touch->getLocation()));
}
