// A scrolling list. The size of its content must be known when the list is created. Add the rows to `page()`:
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
    // `view` is the part of the screen that shows the list, in points of the 800×480 layout. If the parent doesn't lie
    // at the screen's lower left corner, the rows move with the parent, but `view` stays in its place.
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

    CCNode* page() const { return m_page; }  // its origin is the lower left corner of the whole content
    float height() const { return m_height; }
    // Adds a menu whose buttons ignore touches while they are scrolled out of view.
    template <class Menu>
    Menu* addMenu(int z = 0) {
        return keptInView(add(m_page, make<Menu>(), {}, z), this);
    }

private:
    const float m_height;
    CCNode* m_page;
};
