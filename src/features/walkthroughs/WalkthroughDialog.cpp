/*
 * Builds five hidden rows and three country tabs, and fills the rows when a list of guides
 * arrives. A derived class starts this with load, which passes the list to showGuides; that stores
 * a report key for each visible row, and replay receives the key of the tapped row.
 */
#include "features/walkthroughs/WalkthroughDialog.h"

#include "engine/CCDirector.h"
#include "scenes/battle/ReportLink.h"

WalkthroughDialog::WalkthroughDialog(const std::string& title, int country) {
    setTitle(title);
    CCMenu* menu = add(addSprite(this, "UI/a/a161.png", {90, 80}, BottomLeft), make<MyMenu>());
    for (size_t row = 0; row < m_rows.size(); ++row) {
        m_rows[row] = addTextBtn(menu, {int(row), "c71", "", {310, 250 - 55 * float(row)}, Straw, 20},
                                 [this, row] { replay(m_reportKeys[row]); });
        // A row stays hidden until showGuides has given it a report key.
        show(m_rows[row], false);
    }
    int tab = 0;
    for (const char* key : {"dialog.campass.text0", "dialog.campass.text1", "dialog.campass.text2"}) {
        // The increment places the button by the old value and leaves the new one as the country:
        // the first tab is at x 200 and opens country 1.
        const CCPoint at{200 + 110 * float(tab++), 300};
        CCMenuItem* button = addTextBtn(menu, {tab, "c73", key, at, Cream}, [this, tab] {
            // Must run before the removal, because the derived classes read their members in it.
            openFor(tab);
            removeFromParent();
        });
        if (tab == country) button->selected();
    }
    addMultiLineLabel(this, game_str("lk.gl.text1"), {500, 0}, {150, 75}, White, AlignLeft, 18, TopLeft);
}

void WalkthroughDialog::showGuides(const std::vector<Protocol::AncientCityGuide>& guides) {
    // Loops over the rows rather than the guides. So a sixth guide is ignored, and rows left over
    // from a longer list are hidden again.
    for (size_t row = 0; row < m_rows.size(); ++row) {
        show(m_rows[row], row < guides.size());
        if (row >= guides.size()) continue;
        getTextBtnLabel(m_rows[row])->setString(guides[row].name.str() + " lv" + to_str(guides[row].level));
        m_reportKeys[row] = guides[row].reportKey;
    }
}

void WalkthroughDialog::replay(uint64_t reportKey) {
    replayBattle(reportKey, "");
    removeFromParent();
}
