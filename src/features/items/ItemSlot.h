// A place of a dialog that holds an item: a button with the item's picture on it, and who wears it.
#pragma once
#include "ui/Widgets.h"

class ItemSlot : public CCMenuItemSprite {
public:
    // Without a frame the place is seen only while it holds something, and does not tell who wears it. `side` is how
    // large pictures are.
    ItemSlot(const char* frame, float side, const char* disabledMark = nullptr);

    void hold(uint32_t uniqueId);  // one of the player's, 0 for none
    uint32_t held() const { return m_uniqueId; }
    void showPicture(int itemId);
    // The frame around a chosen place.
    void mark(bool isMarked, const char* frame = "d473.png");

    bool isUnder(const CCTouch* touch) const;

private:
    const float m_side;
    const bool m_tellsWearer;
    uint32_t m_uniqueId = 0;
    CCNode *m_picture = nullptr, *m_mark = nullptr;
};
