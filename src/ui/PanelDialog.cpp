/*
 * Builds the common parts of panel dialogs: the dimmed screen, the panel with its close button,
 * picture buttons and a pager. The pager doesn't change its own page. An arrow passes the wanted
 * page to `m_turn`, whose owner then calls `show`.
 */
#include "ui/PanelDialog.h"

#include <algorithm>

#include "ui/withIcon.h"

void PanelDialog::addPanel(const std::string& picture, CCPoint corner, const char* closeButton) {
    dimScreen();
    m_panel = addSprite(this, picture, {400, 240});
    m_menu = add(m_panel, make<MyMenuNotPass>(), {}, 50);
    const CCSize size = m_panel->getContentSize();
    // On a panel of 700 x 400, the corner {10, 10} puts the button at {690, 390}.
    addTextBtn(m_menu, {0, closeButton, "", {size.width - corner.x, size.height - corner.y}},
               {this, &PanelDialog::menuCloseCallback});
}

CCMenuItemSprite* addPictureBtn(CCMenu* menu, const Frames& frames, const char* caption, CCPoint at,
                                Callback<CCObject*> pressed) {
    return withIcon(add(menu, makeButton(frames, "", White, 18, {}, std::move(pressed)), at, 1), caption);
}

Pager::Pager(CCPoint left, CCPoint right, CCPoint plate, Callback<int> turn) : m_turn(std::move(turn)) {
    auto* menu = add(this, make<MyMenuNotPass>());
    const auto addArrow = [&](CCPoint at, const char* arrow, int step) {
        auto* button = add(menu, makeButton({"c209"}, "", White, 18, {}, [this, step] { turnBy(step); }), at);
        addSpriteFrame(button, arrow, {35, 35});
    };
    addArrow(left, "d724.png", -1);
    addArrow(right, "d725.png", 1);
    CCSprite* back = addSpriteFrame(this, "d938.png", plate);
    m_label = add(back, make<CCLabel>("", 18), middle(back));
}
void Pager::show(int page, int pageCount) {
    m_page = page;
    // An empty list still shows "1/1", and `turnBy` needs an upper limit of at least 1.
    m_pageCount = std::max(1, pageCount);
    m_label->setString(to_str(page) + "/" + to_str(m_pageCount));
}
// At either end, the callback runs again with the same page: from 7 of 7, a step of 1 gives 7.
void Pager::turnBy(int step) { m_turn(std::clamp(m_page + step, 1, m_pageCount)); }
