// Pages as wide as the screen, of which the player sees one and swipes to the next.
#pragma once
#include <vector>

#include "engine/CCLayer.h"

class OnPageMoved {
public:
    virtual ~OnPageMoved() = default;
    virtual void onPageMoved(int) {}  // pages count from 1
};

class CCScrollLayer : public CCLayer {
public:
    // `offset` is how much narrower than the screen a page is, or than the design where that is wider.
    static CCScrollLayer* layerWithLayers(const std::vector<CCLayer*>& pages, float offset);
    CCScrollLayer(const std::vector<CCLayer*>& pages, float offset);

    // None of them looks whether there is such a page.
    void moveToPage(int page, bool animated);
    void moveToNextPage() { moveToPage(m_page + 1, true); }
    void moveToPreviousPage() { moveToPage(m_page - 1, true); }
    int getCurrentPage() const { return m_page; }

    void setPageMoveListener(OnPageMoved* listener) { m_listener = listener; }
    // Where a swipe has to begin, in design points. Without it only the buttons of the dialog turn pages.
    void setLayerRect(CCRect rect) { m_area = rect; }
    CCRect getLayerRect() const { return m_area; }  // for a dialog that takes touches beside it

    // One for each page, if the dialog shows marks: only that of the current page is visible.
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
