// A place in a dialog that holds an item: a button with the item's picture, and optionally the name of its wearer.
#pragma once
#include "ui/Widgets.h"

class ItemSlot : public CCMenuItemSprite {
public:
    struct Style {
        const char* frame = nullptr;  // without a frame, an empty place is invisible
        float scale = 1;              // scale of the item's picture
        bool tellsWearer = false;
        const char* mark = "d473.png";
        float markScale = 1;
        int markZ = 2;
        const char* disabledMark = nullptr;
    };
    explicit ItemSlot(const Style& style);

    void hold(uint32_t uniqueId);  // an item that the player has, 0 to empty the place
    uint32_t held() const { return m_uniqueId; }
    void showPicture(int itemId);
    // Shows or hides the frame that marks this place as selected.
    void mark(bool isMarked);

    bool isUnder(const CCTouch* touch) const;

private:
    const Style m_style;
    uint32_t m_uniqueId = 0;
    CCNode *m_picture = nullptr, *m_mark = nullptr;
};
