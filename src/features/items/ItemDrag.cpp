#include "features/items/ItemDrag.h"

#include <cmath>

#include "app/GlobelValue.h"
#include "app/ItemStore.h"
#include "config/lookups/entries.h"
#include "ui/Widgets.h"
#include "web/CCReourceManager.h"

void ItemDrag::take(CCNode* dialog, const CCTouch* touch, uint32_t uniqueId, std::string picture, float scale) {
    drop();
    m_file = std::move(picture);
    m_scale = scale;
    m_dialog = dialog;
    m_from = touch->getLocation();
    m_uniqueId = uniqueId;
}
bool ItemDrag::move(const CCTouch* touch) {
    const CCPoint at = touch->getLocation(), way = at - m_from;
    const CCPoint inDialog{at.x / GlobelValue::scaleX, at.y / GlobelValue::scaleY};
    if (m_picture) m_picture->setPosition(inDialog);
    if (m_picture || m_uniqueId == 0) return false;
    const ItemData* item = ItemStore::find(m_uniqueId);
    if ((!item && m_file.empty()) || int(std::abs(way.y)) > m_upDown) m_uniqueId = 0;
    if (m_uniqueId == 0 || int(std::abs(way.x)) <= m_sideways) return false;
    const std::string icon = m_file.empty() ? "Image/" + CCDataTools::getItemInfo(item->itemId).text("icon") : m_file;
    m_picture = add(m_dialog, CCReourceManager::spriteWithFile(icon, "d756.png"), inDialog, 200);
    m_picture->setScale(m_scale);
    m_picture->setOpacity(210);
    return true;
}
uint32_t ItemDrag::drop() {
    const uint32_t uniqueId = std::exchange(m_uniqueId, 0);
    if (!m_picture) return 0;
    std::exchange(m_picture, nullptr)->removeFromParent();
    return uniqueId;
}
