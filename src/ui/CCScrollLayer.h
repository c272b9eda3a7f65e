// Pages that lie side by side. The player swipes from one to the next. All sizes are in points of the 800×480 layout,
// so add this layer to a node that is scaled to the screen.
#pragma once
#include <vector>

#include "engine/CCLayer.h"

class OnPageMoved {
public:
    virtual ~OnPageMoved() = default;
    virtual void onPageMoved(int) {}  // the first page is 1
};

class CCScrollLayer : public CCLayer {
public:
    // A page is `offset` points narrower than the layout.
    static CCScrollLayer* layerWithLayers(const std::vector<CCLayer*>& pages, float offset);
    CCScrollLayer(const std::vector<CCLayer*>& pages, float offset);

    // These functions don't check whether the page exists.
    void moveToPage(int page, bool animated);
    void moveToNextPage() { moveToPage(m_page + 1, true); }
    void moveToPreviousPage() { moveToPage(m_page - 1, true); }
    int getCurrentPage() const { return m_page; }

    void setPageMoveListener(OnPageMoved* listener) { m_listener = listener; }
    // The area in which a swipe must begin. Without it, the player can't swipe.
    void setLayerRect(CCRect rect) { m_area = rect; }
    CCRect getLayerRect() const { return m_area; }

    // If the dialog shows a mark for each page, add the marks here, and then call `moveToPage`. It shows only the mark
    // of the current page.
    std::vector<CCNode*> pageMarks;

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;
    void ccTouchCancelled(CCTouch* touch) override;

private:
    CCPoint placeOf(int page) const { return {float(-(page - 1) * m_pageWidth), 0}; }
    void slideTo(int page);

    Weak<OnPageMoved> m_listener;
    int m_page = 1, m_pages, m_pageWidth, m_downX = 0;
    CCRect m_area;
    bool m_swiping = false;
};
