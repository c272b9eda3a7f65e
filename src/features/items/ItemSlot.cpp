/*
 * Draws one item on a button and remembers its unique id. `hold` looks the item up and hands its
 * table id to `showPicture`, which replaces the old picture. The selection mark is a separate
 * child, so a change of the item leaves it in place.
 */
#include "features/items/ItemSlot.h"

#include "config/lookups/entries.h"
#include "engine/liesOn.h"
#include "features/items/ItemGridPanel.h"
#include "state/ItemStore.h"

static CCSprite* lookOf(const char* frame) { return frame ? makeSprite(frame) : make<CCSprite>(); }
static CCSprite* disabledLook(const char* frame, const char* mark) {
    // Without a disabled look, CCMenuItemSprite keeps showing the normal one.
    if (!mark) return nullptr;
    CCSprite* look = lookOf(frame);
    addSpriteFrame(look, mark, middle(look));
    return look;
}

ItemSlot::ItemSlot(const Style& style)
    : CCMenuItemSprite(lookOf(style.frame), lookOf(style.frame), disabledLook(style.frame, style.disabledMark),
                       nullptr),
      m_style(style) {
    // A slot without a frame has an empty sprite and so no size to tap. It takes the scaled size
    // of the placeholder: a width of 80 at scale 0.75 gives 60.
    if (style.frame) return;
    const CCSize picture = makeSprite("d756.png")->getContentSize();
    setContentSize({picture.width * style.scale, picture.height * style.scale});
}

void ItemSlot::hold(uint32_t uniqueId) {
    const ItemData* item = ItemStore::find(uniqueId);
    // An id that can't be found is stored as 0, so the slot counts as empty.
    m_uniqueId = item ? uniqueId : 0;
    showPicture(item ? item->itemId : 0);
    if (m_picture && m_style.tellsWearer) addWearerName(m_picture, *item, -10, 16, 1.3f);
}
void ItemSlot::showPicture(int itemId) {
    discard(m_picture);
    if (const CCXMLData item = CCDataTools::getItemInfo(itemId))
        m_picture = addPicture(this, "Image/" + item.text("icon"),
                               {.scale = m_style.scale, .placeholder = m_style.frame ? "d756.png" : ""});
}
void ItemSlot::mark(bool isMarked) {
    discard(m_mark);
    if (!isMarked) return;
    m_mark = addSpriteFrame(this, m_style.mark, middle(this), Middle, m_style.markZ);
    m_mark->setScale(m_style.markScale);
}

bool ItemSlot::isUnder(const CCTouch* touch) const { return liesOn(this, touch->getLocation()); }
