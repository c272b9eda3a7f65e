// A scrolling list whose size is known beforehand, and which its dialog draws on. It begins at its top, or at its left.
//
//     auto* list = make<ScrollPage>(CCRect{72, 75, 670, 260}, CCSize{0, 86 * rows});
//     addChild(list);
//     addLabel(list->page(), name, {110, list->height() - 43});
#pragma once
#include <algorithm>

#include "engine/CCScrollView.h"
#include "ui/Lists.h"
#include "ui/Widgets.h"

class ScrollPage : public CCScrollView {
public:
    // It is cut off at `view` of the screen, wherever its parent lies.
    ScrollPage(CCRect view, CCSize content, Direction direction = Vertical)
        : m_height(std::max(content.height, view.size.height)) {
        const float x = G::scaleX, y = G::scaleY;
        setDirection(direction);
        setAnchorPoint(BottomLeft);
        setPosition(view.origin.x * x, view.origin.y * y);
        setViewSize({view.size.width * x, view.size.height * y});
        setDivisors(x, y);
        setContentSize({std::max(content.width, view.size.width) * x, m_height * y});
        if (direction == Vertical) setContentOffset(minOffset());
        m_page = add(this, make<CCNode>(), view.origin - getPosition());
    }

    CCNode* page() const { return m_page; }  // with its origin at the lower left corner of all that scrolls
    float height() const { return m_height; }
    // Its buttons do not count while they are out of sight.
    template <class Menu>
    Menu* addMenu(int z = 0) {
        return keptInView(add(m_page, make<Menu>(), {}, z), this);
    }

private:
    const float m_height;
    CCNode* m_page;
};
