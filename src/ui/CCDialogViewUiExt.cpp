#include "ui/CCDialogViewUiExt.h"

#include <algorithm>

void CCDialogViewUiExt::setInitInfo(bool fromTop, CCPoint offset, CCPoint at, CCSize view, Direction direction) {
    m_fromTop = fromTop;
    m_offset = offset;
    m_at = at;
    m_view = view;
    setDirection(direction);
}

// `CCScrollView` clips the rows at the list's position, which it takes as pixels of the screen. But the list is drawn
// elsewhere, because its parent scales this position. So subtract the position from that of `m_content`. The rows are
// then placed relative to the parent, not to the list.
void CCDialogViewUiExt::InitUi() {
    const float scaleX = G::scaleX, scaleY = G::scaleY;
    const CCPoint corner{m_at.x * scaleX, m_at.y * scaleY};
    setAnchorPoint(BottomLeft);
    setPosition(corner);
    setViewSize({m_view.width * scaleX, m_view.height * scaleY});
    setDivisors(scaleX, scaleY);

    m_content = add(this, make<CCNode>());
    m_content->setAnchorPoint(TopLeft);
    const CCSize drawn = OnInit();
    const CCSize size{std::max(drawn.width, m_view.width), std::max(drawn.height, m_view.height)};
    setContentSize({size.width * scaleX, size.height * scaleY});
    setContentOffset(m_fromTop && getDirection() != Horizontal ? minOffset() : m_offset);
    m_content->setPosition(20 - corner.x, size.height + 40 - corner.y);
}

void CCDialogViewUiExt::menuBtnCallback(CCObject* sender) {
    if (isTouchInView()) Widgets::menuBtnCallback(sender);
}
