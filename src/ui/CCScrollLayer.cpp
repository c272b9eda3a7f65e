/*
 * Lays the pages side by side on one layer, and moves the whole layer so that the current page
 * lies at x = 0. A touch that begins in the swipe area drags the layer, and its end either turns
 * one page or slides back. Both ways of turning a page end in `moveToPage`, which keeps the page
 * number, the marks and the listener in step.
 */
#include "ui/CCScrollLayer.h"

#include <utility>

#include "engine/CCAction.h"
#include "ui/Widgets.h"

CCScrollLayer* CCScrollLayer::layerWithLayers(const std::vector<CCLayer*>& pages, float offset) {
    return make<CCScrollLayer>(pages, offset);
}
CCScrollLayer::CCScrollLayer(const std::vector<CCLayer*>& pages, float offset)
    : m_pages(int(pages.size())), m_pageWidth(int(800 - offset)) {
    setTouchEnabled(true);
    for (int i = 0; i < m_pages; ++i) {
        pages[size_t(i)]->setAnchorPoint({0, 0});
        pages[size_t(i)]->setPosition(float(i * m_pageWidth), 0);
        addChild(pages[size_t(i)]);
    }
}
void CCScrollLayer::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, false); }

void CCScrollLayer::slideTo(int page) {
    stopAllActions();
    runAction(Do::moveTo(0.3f, placeOf(page)));
}
void CCScrollLayer::moveToPage(int page, bool animated) {
    if (animated)
        slideTo(page);
    else
        setPosition(placeOf(page));
    // The number changes at once, while an animated slide still runs. So the listener hears of the
    // new page before it has arrived.
    m_page = page;
    for (size_t i = 0; i < pageMarks.size(); ++i) pageMarks[i]->setVisible(int(i) == page - 1);
    if (m_listener) m_listener->onPageMoved(page);
}

bool CCScrollLayer::ccTouchBegan(CCTouch* touch) {
    if (m_swiping) return false;
    const CCPoint at = inDesignPoints(touch->getLocation());
    m_downX = int(at.x);
    m_swiping = m_area.size != CCSizeZero && m_area.contains(at);
    // A slide that is still running would move the layer against the finger.
    if (m_swiping) stopAllActions();
    return m_swiping;
}
void CCScrollLayer::ccTouchMoved(CCTouch* touch) {
    if (m_swiping) setPosition(placeOf(m_page) + CCPoint{inDesignPoints(touch->getLocation()).x - float(m_downX), 0});
}
void CCScrollLayer::ccTouchEnded(CCTouch* touch) {
    if (!std::exchange(m_swiping, false)) return;
    // With an offset of 50, a page is 750 points wide, so a swipe must cover more than 250. A
    // swipe beyond the first or last page slides back.
    const int way = int(inDesignPoints(touch->getLocation()).x) - m_downX, enough = m_pageWidth / 3;
    if (way < -enough && m_page < m_pages)
        moveToNextPage();
    else if (way > enough && m_page > 1)
        moveToPreviousPage();
    else
        slideTo(m_page);
}
void CCScrollLayer::ccTouchCancelled(CCTouch*) {
    if (std::exchange(m_swiping, false)) slideTo(m_page);
}
