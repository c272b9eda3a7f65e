/*
 * Lays out a picture frame, two captioned rows and a description once, in the constructor. Later
 * updates only replace the icon and the texts.
 */
#include "features/economy/ResStorageItemInfoPanel.h"

#include "config/lookups/skills.h"

ResStorageItemInfoPanel::ResStorageItemInfoPanel() {
    constexpr ccColor3B paper{250, 239, 211};
    CCSprite* back = addSprite(this, "UI/a/a409.png", {}, BottomLeft);
    const float x = middle(back).x, top = back->getContentSize().height;
    m_frame = addSprite(back, "UI/a/a113.png", {x, top - 67});
    // Returns just the label of the value, since the caption never changes after this.
    const auto addRow = [&](const char* key, float y, ccColor3B color, float size) {
        addSprite(back, "UI/a/a111.png", {x, y});
        addLabel(back, game_str(key), {x - 50, y}, paper, 14);
        return addLabel(back, "", {x + 15, y}, color, size);
    };
    m_name = addRow("shop.res.name", top - 150, {255, 70, 70}, 13);
    m_count = addRow("shop.res.num", top - 190, paper, 14);
    m_description = addMultiLineLabel(back, "", {140, 0}, {x - 67, top - 225}, paper, AlignLeft, 15, TopLeft);
}

// Removes the old icon first, or the pictures would pile up in the frame. The description isn't
// touched, so it keeps the text of an earlier `updateLocalInfosExt`.
void ResStorageItemInfoPanel::updateLocalInfos(const std::string& icon, const std::string& name, int count) {
    discard(m_icon);
    m_icon = addPicture(m_frame, icon, {.scale = m_iconScale});
    m_name->setString(name);
    m_count->setString(to_str(count));
}
// Shares the icon, name and count with the plain update, then adds the description of the stone.
void ResStorageItemInfoPanel::updateLocalInfosExt(const std::string& icon, const std::string& name, int count,
                                                  int stoneId) {
    updateLocalInfos(icon, name, count);
    m_description->setString(CCDataTools::getAttStoneInfoById(stoneId).text("content"));
}
