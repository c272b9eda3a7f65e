#include "features/recharge/PayWindow.h"

PayWindow::PayWindow() {
    m_panel = addSprite(this, "UI/a/a114.png", {400, 240});
    m_menu = add(m_panel, make<MyMenuNotPass>(), {}, 50);
    addLabel(m_panel, game_str("pay.text8"), below(0, 6), TextColor, 22)->setAnchorPoint(TopMiddle);
    addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c52", "", {760, 440}}, {this, &Dialog::menuCloseCallback});
}

void PayWindow::addChoice(const std::string& caption, CCPoint at, Callback<CCObject*> pressed) {
    add(m_menu, makeButton({"c222"}, caption, TextColor, 24, {}, std::move(pressed)), at);
}
