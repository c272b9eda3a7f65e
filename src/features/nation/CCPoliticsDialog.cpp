/*
 * Gives the four politics pages a common background, close button, tab bar and notice layer, and
 * opens a page by its tab.
 */
#include "features/nation/CCPoliticsDialog.h"

#include "config/numberedKey.h"

void CCPoliticsDialog::open(Tab tab) {
    // The functions must stand in the order of the enum Tab, which is used as the index: Officers
    // is 2 and picks makeCountryOfficer.
    constexpr std::array makers{makeCountryPolitics, makeCountryWar, makeCountryOfficer, makeCountryTreasury};
    addToScene(makers[tab]());
}

CCPoliticsDialog::CCPoliticsDialog(Tab own) {
    addSprite(this, "UI/a/a107.png", {400, 240});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c52", "", {769, 449}}, {this, &Dialog::menuCloseCallback});
    for (int tab = 0; tab < Tabs; ++tab) {
        const std::string key = numberedKey("politics.%d", tab);
        addTextBtn(
            menu,
            {tab, {"c200_1.png", "c200_1.png", "c200_2.png"}, key.c_str(), {67 + 110 * float(tab), 455}, Straw, 17},
            [this, tab] {
                // The chosen page is added before this one closes. The current page's own tab is
                // disabled, so it can't open itself twice.
                open(Tab(tab));
                menuCloseCallback();
            })
            ->setEnabled(tab != own);
    }
    m_notices = add(this, make<CCNoticeLayer>(), {}, 50);
}
