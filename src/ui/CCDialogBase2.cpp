/*
 * Each constructor draws a background around {400, 240} and uses the size of that picture to place
 * a button that closes the dialog.
 */
#include "ui/CCDialogBase2.h"

CCDialogBase2::CCDialogBase2() {
    const CCSize size = addSprite(this, "UI/a/a136.png", {400, 240})->getContentSize();
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
    // The button lies 15 inside the top right corner: for a 600×400 background, at {685, 425}.
    addTextBtn(menu, {0, "c52", "", {400 + size.width / 2 - 15, 240 + size.height / 2 - 15}},
               {this, &CCDialogBase2::menuCloseCallback});
    m_title = addLabel(this, "", {400, 440}, Straw, 18);
    reorderChild(m_title, 1);
}

CCDialogLayer::CCDialogLayer() : Dialog(0, 0, -128) {
    const CCSize size = addSprite(this, "UI/a124.png", {400, 240})->getContentSize();
    auto* menu = add(this, make<CCMenu>(), {}, 1);
    addTextBtn(menu, {0, "UI/c01", "", {400 + size.width / 2, 240 + size.height / 2 - 100}},
               {this, &CCDialogLayer::menuCloseCallback});
}
