// An item that the finger takes along, out of a grid or off its place. The dialog tells of its touches:
//
//     ccTouchBegan: m_drag.take(this, touch, m_items->getOnSelectItem());
//     ccTouchMoved: if (m_drag.move(touch)) m_items->forgetTouch();
//     ccTouchEnded: if (const uint32_t uniqueId = m_drag.drop()) …
#pragma once
#include "engine/CCLayer.h"

class ItemDrag {
public:
    // Sideways the item leaves its place after so many points. A finger that has moved up or down before lets go of it:
    // it scrolls the grid.
    ItemDrag(int sideways, int upDown) : m_sideways(sideways), m_upDown(upDown) {}

    // What is no item brings its picture along, and is known by any number but 0.
    void take(CCNode* dialog, const CCTouch* touch, uint32_t uniqueId, std::string picture = "", float scale = 1);
    uint32_t taken() const { return m_uniqueId; }  // 0 for none
    bool move(const CCTouch* touch);               // whether the item has left its place just now
    uint32_t drop();                               // 0 where it has not left its place

private:
    const int m_sideways, m_upDown;
    CCNode* m_dialog = nullptr;
    CCPoint m_from;
    uint32_t m_uniqueId = 0;
    std::string m_file;
    float m_scale = 1;
    CCNode* m_picture = nullptr;
};
