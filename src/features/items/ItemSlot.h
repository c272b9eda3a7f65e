// A place of a dialog that holds an item: a button with the item's picture on it, and who wears it.
#pragma once
#include "ui/Widgets.h"

class ItemSlot : public CCMenuItemSprite {
public:
    struct Style {
        const char* frame = nullptr;  // without one the place is seen only while it holds something
        float scale = 1;              // of pictures
        bool tellsWearer = false;
        const char* mark = "d473.png";
        float markScale = 1;
        int markZ = 2;
        const char* disabledMark = nullptr;
    };
    explicit ItemSlot(const Style& style);

    void hold(uint32_t uniqueId);  // one of the player's, 0 for none
    uint32_t held() const { return m_uniqueId; }
    void showPicture(int itemId);
    // The frame around a chosen place.
    void mark(bool isMarked);

    bool isUnder(const CCTouch* touch) const;

private:
    const Style m_style;
    uint32_t m_uniqueId = 0;
    CCNode *m_picture = nullptr, *m_mark = nullptr;
};
