/*
 * Turns touches into a picture that follows the finger. take notes a candidate, move decides at
 * each touch whether dragging starts, and drop ends it. An id of 0 means that nothing is held, and
 * m_picture tells whether dragging has begun.
 */
#include "features/items/ItemDrag.h"

#include <algorithm>
#include <cmath>

#include "config/lookups/entries.h"
#include "state/ItemStore.h"
#include "ui/Widgets.h"
#include "web/CCReourceManager.h"

void ItemDrag::take(CCNode* dialog, const CCTouch* touch, uint32_t uniqueId, std::string picture) {
    // Removes a picture that an earlier touch may have left behind.
    drop();
    m_file = std::move(picture);
    m_anyWay.reset();
    m_dialog = dialog;
    m_from = inDesignPoints(touch->getLocation());
    m_uniqueId = uniqueId;
}
// With sideways = 10 and upDown = 20, a way of {15, 5} starts dragging and {5, 25} forgets the
// item. {15, 25} starts only with prefersSideways.
bool ItemDrag::startOrForget(CCPoint way) {
    const int across = int(std::abs(way.x)), along = int(std::abs(way.y));
    if (m_anyWay) return std::max(across, along) > *m_anyWay;
    const bool isAside = across > m_manner.sideways;
    if (along > m_manner.upDown && !(isAside && m_manner.prefersSideways)) m_uniqueId = 0;
    return isAside && m_uniqueId != 0;
}
bool ItemDrag::move(const CCTouch* touch, bool isOnTarget) {
    const bool starts = !m_picture;
    if (starts) {
        const ItemData* item = ItemStore::find(m_uniqueId);
        // Something without its own picture must be an item in the storage. This also ensures that
        // `item` isn't null where the icon is looked up.
        if (!item && m_file.empty()) m_uniqueId = 0;
        if (m_uniqueId == 0 || !startOrForget(inDesignPoints(touch->getLocation()) - m_from)) return false;
        if (m_file.empty()) m_file = "Image/" + CCDataTools::getItemInfo(item->itemId).text("icon");
        m_picture = add(m_dialog, CCReourceManager::spriteWithFile(m_file, "d756.png"), {}, m_manner.z);
        m_picture->setOpacity(m_manner.opacity);
    }
    m_picture->setPosition(inDesignPoints(touch->getLocation()));
    m_picture->setScale(isOnTarget ? m_manner.scaleOnTarget : m_manner.scale);
    return starts;
}
uint32_t ItemDrag::drop() {
    // The id is cleared even if no dragging took place, so a mere tap returns 0 and leaves nothing
    // held.
    const uint32_t uniqueId = std::exchange(m_uniqueId, 0);
    if (!m_picture) return 0;
    discard(m_picture);
    return uniqueId;
}
