// An item that the finger takes along, out of a grid or off its place. The dialog tells of its touches:
//
//     ccTouchBegan: m_drag.take(this, touch, m_items->getOnSelectItem());
//     ccTouchMoved: if (m_drag.move(touch)) m_items->forgetTouch();
//     ccTouchEnded: if (const uint32_t uniqueId = m_drag.drop()) …
#pragma once
#include <optional>

#include "engine/CCLayer.h"

class ItemDrag {
public:
    struct Manner {
        // Sideways the item leaves its place after more than so many points. A finger that has moved up or down further
        // than the other number lets go of it: it scrolls the grid.
        int sideways, upDown;
        bool prefersSideways = false;  // where one move is enough for both
        float scale = 1, scaleOnTarget = scale;
        uint8_t opacity = 255;
        int z = 0;
    };
    explicit ItemDrag(const Manner& manner) : m_manner(manner) {}

    // What is no item brings its picture along, and is known by any number but 0.
    void take(CCNode* dialog, const CCTouch* touch, uint32_t uniqueId, std::string picture = "");
    // What was just taken lies in nothing that scrolls: it leaves in any direction, after more than so many points.
    void loosen(int points) { m_anyWay = points; }
    uint32_t taken() const { return m_uniqueId; }              // 0 for none
    bool move(const CCTouch* touch, bool isOnTarget = false);  // whether the item has left its place just now
    uint32_t drop();                                           // 0 where it has not left its place

private:
    bool leaves(CCPoint way);

    const Manner m_manner;
    CCNode* m_dialog = nullptr;
    CCPoint m_from;
    uint32_t m_uniqueId = 0;
    std::string m_file;
    std::optional<int> m_anyWay;
    CCNode* m_picture = nullptr;
};

// Where the finger is, in design points.
CCPoint designPlaceOf(const CCTouch* touch);
