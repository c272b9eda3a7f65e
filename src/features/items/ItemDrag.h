// An item that the player drags out of a grid or a slot. The dialog must pass on its touches:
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
        // Distances in points. Dragging starts when the finger has moved sideways by more than `sideways`, unless it
        // has moved up or down by more than `upDown`.
        int sideways, upDown;
        // If a single move exceeds both `sideways` and `upDown`, dragging starts only if this is true.
        bool prefersSideways = false;
        float scale = 1, scaleOnTarget = scale;
        uint8_t opacity = 255;
        int z = 0;
    };
    explicit ItemDrag(const Manner& manner) : m_manner(manner) {}

    // If the player drags something other than an item, pass its picture, and any number but 0 as its id.
    void take(CCNode* dialog, const CCTouch* touch, uint32_t uniqueId, std::string picture = "");
    // Call this after `take` if the item doesn't lie in a list that scrolls. Dragging then starts when the finger has
    // moved by more than `points` sideways, up or down.
    void loosen(int points) { m_anyWay = points; }
    uint32_t taken() const { return m_uniqueId; }              // 0 for none
    bool move(const CCTouch* touch, bool isOnTarget = false);  // true if dragging has just started
    uint32_t drop();                                           // returns the item, or 0 if it wasn't dragged

private:
    // True if dragging starts, because the finger has moved far enough. If it has moved up or down instead, forgets the
    // item, so that the list scrolls.
    bool startOrForget(CCPoint way);

    const Manner m_manner;
    CCNode* m_dialog = nullptr;
    CCPoint m_from;
    uint32_t m_uniqueId = 0;
    std::string m_file;
    std::optional<int> m_anyWay;
    CCNode* m_picture = nullptr;
};
