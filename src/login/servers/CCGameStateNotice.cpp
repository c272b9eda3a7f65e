#include "login/servers/CCGameStateNotice.h"

#include <algorithm>

#include "engine/CCScrollView.h"

static const Opens<CCGameStateNotice> NAMELESS{
    [] { addToScene(make<CCGameStateNotice>("The market opens at noon.")); }};

CCGameStateNotice::CCGameStateNotice(const std::string& text) {
    const float scaleX = G::scaleX, scaleY = G::scaleY;
    CCSprite* panel = addSprite(this, "UI/a/a199.png", {400, 240});
    auto* menu = add(panel, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "c47", "newlogin.login.close", {middle(panel).x, 35}, Straw, 20},
               {this, &Dialog::menuCloseCallback});

    // `CCScrollView` takes its position as pixels of the screen, and clips the content there. The scaled dialog would
    // draw the content in another place, so `content` is moved back into the clipped area.
    constexpr float viewHeight = 295;
    const CCPoint corner{270, 115};
    auto* view = make<CCScrollView>(CCSize{800 * scaleX, viewHeight * scaleY});
    view->setDirection(CCScrollView::Vertical);
    view->setDivisors(scaleX, scaleY);
    add(this, view, {corner.x * scaleX, corner.y * scaleY});
    auto* content = make<CCNode>();
    add(view, content, {(1 - scaleX) * corner.x, (1 - scaleY) * corner.y});
    CCLabel* label = addMultiLineLabel(content, text, {240, 0}, {}, Straw, AlignLeft, 18, TopLeft);
    const float height = std::max(viewHeight, label->getContentSize().height);
    label->setPosition(10, height - 10);
    view->setContentSize({800 * scaleX, height * scaleY});
    view->setContentOffset(view->minOffset());
}
