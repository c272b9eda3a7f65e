/*
 * Shows a list of generals on pages of buttons and reports the one selected. New lists, turned
 * pages and `choose` all pass through `showPage`, which clears the selection and refills the
 * buttons. `chooseButton` then sets the selection, shows the cost and calls the follower. The page
 * number is kept in `G::curRecruitPage`, so it outlives the panel.
 */
#include "features/recruiting/RecruitePanel.h"

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "net/messages/generals.h"
#include "net/messages/recruiting.h"
#include "net/Until.h"
#include "state/recruiting.h"
#include "ui/colorOfQuality.h"
#include "ui/withIcon.h"

static const Until NAMELESS(EachLogin, G::curRecruitPage);

RecruitePanel::RecruitePanel() : RecruitePanel({"UI/a/a212.png", 4, 248, {230, 100}, 165, {150, 30}}) {
    addLabel(m_back, game_str("dialog.recruit.title1"), {middle(m_back).x, m_back->getContentSize().height - 11}, Straw,
             14);
}
RecruitePanel::RecruitePanel(const Layout& layout) {
    m_back = addSprite(this, layout.back, {}, BottomLeft);
    m_menu = add(m_back, make<MyMenuNotPass>(), {}, 2);
    for (int i = 0; i < 3 * layout.rows; ++i) {
        // In a layout with `top` at 248, the button with index 4 is the middle one of the second
        // row, at {207, 193}.
        const CCPoint at{75 + 132 * float(i % 3), layout.top - 55 * float(i / 3)};
        CCMenuItem* button = addTextBtn(m_menu, {0, {"c203_1.png", "c203_2.png", "c203_2.png"}, "", at, Straw, 17});
        button->setCallback([this, button] { chooseButton(button); });
        show(button, false);  // until the list arrives
        m_buttons.push_back(button);
    }
    const auto addArrow = [&](const char* arrow, float y, int32_t step) {
        withIcon(addTextBtn(m_menu, {0, "c56", "", {440, y}}, [this, step] { turnPage(step); }), arrow);
    };
    addArrow("d358.png", layout.arrows[0], -1);
    addArrow("d359.png", layout.arrows[1], 1);
    m_pageLabel = addNumber(this, {440, layout.page});
    m_pageLabel->setString("1/30");
    CCNode* cost = addSprite(this, "UI/a/a130.png", layout.cost);
    m_costLabel = addNumber(cost, {119, middle(cost).y});
    addLabel(cost, game_str("dialog.recruit.cost"), {43, middle(cost).y}, White, 15);
}

void RecruitePanel::updateInfos() { showGenerals(G::recruitGeneralList); }
void RecruitePanel::showGenerals(std::vector<uint32_t> generals) {
    m_shown = std::move(generals);
    showPage();
}
void RecruitePanel::showPage() {
    m_selected = 0;
    m_chosen = nullptr;
    m_costLabel->setString("");
    const size_t perPage = m_buttons.size();
    // Rounds up: with twelve buttons, 13 generals need (13 + 11) / 12 = 2 pages.
    const auto pages = int32_t((m_shown.size() + perPage - 1) / perPage);
    // A shorter list may no longer have the current page. An empty list has 0 pages, so the page
    // becomes 1 and `first` stays 0.
    if (G::curRecruitPage > pages) G::curRecruitPage = 1;
    m_pageLabel->setString(to_str(G::curRecruitPage) + "/" + to_str(pages));
    const size_t first = perPage * size_t(G::curRecruitPage - 1);
    for (size_t i = 0; i < perPage; ++i) {
        CCMenuItem* const button = m_buttons[i];
        show(button, first + i < m_shown.size());
        if (!button->isVisible()) continue;
        const CCXMLData row = CCDataTools::getGeneralInfo(int(m_shown[first + i]));
        CCLabel* const name = getTextBtnLabel(button);
        name->setString(row.text("name"));
        name->setColor(colorOfQuality(row));
        // `chooseButton` reads the general's id from this tag.
        button->setTag(int(m_shown[first + i]));
    }
}
void RecruitePanel::turnPage(int32_t step) {
    const int32_t page = G::curRecruitPage + step;
    // With twelve buttons and 24 generals, page 3 is rejected because 12 * 2 is not less than 24.
    // Testing `page >= 1` first keeps the unsigned conversion from wrapping round.
    if (page >= 1 && m_buttons.size() * size_t(page - 1) < m_shown.size()) G::curRecruitPage = page;
    showPage();  // needed even if the page stays the same, because it clears the selection
}

// `index` counts from 0 in `m_shown` and must be less than its size. With twelve buttons, index 14
// means page 2 and button 2. `showPage` must run before the button is chosen, since it sets the
// tags and clears the selection.
void RecruitePanel::choose(size_t index) {
    G::curRecruitPage = int32_t(index / m_buttons.size()) + 1;
    showPage();
    chooseButton(m_buttons[index % m_buttons.size()]);
}
void RecruitePanel::chooseButton(CCMenuItem* button) {
    if (m_chosen) m_chosen->setEnabled(true);
    m_chosen = button;
    // The chosen button stays disabled until another one is chosen, so a second press cannot
    // select it again.
    m_chosen->setEnabled(false);
    m_selected = uint32_t(button->getTag());
    m_costLabel->setString(CCDataTools::getGeneralInfo(int(m_selected)).text("cost"));
    // A missing record is requested, but the follower is called below without waiting for it.
    if (!G::generalMap.contains(m_selected))
        request(Protocol::Packet_C2S_GeneralInfos{m_selected}, {S_2_C_GENERALINFOS});
    m_follower(m_selected);
}
