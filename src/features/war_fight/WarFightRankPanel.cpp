#include "features/war_fight/WarFightRankPanel.h"

#include "state/war_fight.h"
#include "ui/FetchedPictures.h"
#include "ui/Numbers.h"

using namespace WarFight;

WarFightRankPanel::WarFightRankPanel() {
    auto* menu = add(this, make<MyMenuNotPass>());
    m_header = addTextBtn(menu, {0, {"d832.png", "d832.png"}, "", {}});
    m_header->setAnchorPoint(TopRight);
    m_header->setPosition(730 + middle(m_header).x, 480);
    const float y = middle(m_header).y;
    m_title = addLabel(m_header, game_str("worldfight.label.text128"), {65, y}, White, 18);
    auto* tabs = add(m_header, make<MyMenuNotPass>());
    (m_tabMenu = tabs)->setVisible(false);
    for (size_t i : {0, 1}) {
        const char* key = i ? "worldfight.label.text130" : "worldfight.label.text129";
        auto* tab = addTextBtn(
            tabs, {int(i) + 1, {"c264_1.png", "c264_2.png", "c264_2.png"}, key, {i ? 200.f : 75.f, y}, Straw, 15},
            [this, i] { selectTab(i); });
        for (auto look : {tab->Normal, tab->Selected, tab->Disabled}) tab->getLook(look)->setScaleX(1.5f);
        tab->setContentSize({tab->getContentSize().width * 1.5f, tab->getContentSize().height});
        getTextBtnLabel(tab)->setPosition(middle(tab) - CCPoint{5, 0});
        m_tabs[i] = tab;
    }
    m_tabs[0]->setEnabled(false);

    m_panel = add(menu, make<CCMenuItem>(), {718, 445});
    m_panel->setContentSize({338, 302});
    m_panel->setAnchorPoint(TopRight);
    m_panel->setVisible(false);
    addSized(m_panel, "UI/a/a493_1.png", {338, 302}, {}, BottomLeft);
    auto* arrows = add(m_panel, make<MyMenuNotPass>());
    for (int step : {-1, 1}) {
        CCMenuItem* arrow =
            addTextBtn(arrows, {0, "c56", "", {step < 0 ? 150.f : 240.f, 5}}, [this, step] { turnPage(step); });
        arrow->setAnchorPoint(TopRight);
        addSpriteFrame(arrow, step < 0 ? "d360.png" : "d361.png", middle(arrow))->setRotation(-90);
    }
    m_pageLabel = addDigits(m_panel, "*/*", MoneyFont, {165, -28});
    m_rows = add(m_panel, make<CCNode>());

    CCMenuItem* button =
        addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c65", "", {800, 485}}, {this, &WarFightRankPanel::toggle});
    button->setAnchorPoint(TopRight);
    m_arrow = addSpriteFrame(button, "d865_1.png", middle(button));
    await({S_2_C_WORLD_CITY_RANK_LIST}, &WarFightRankPanel::showPage, EachTime);
    requestPage(1, Quietly);  // `WarFightReward` shows the rank from this list until the final rank arrives
}

void WarFightRankPanel::toggle() {
    const bool opens = !m_panel->isVisible();
    if (opens) requestPage(1);
    m_panel->setVisible(opens);
    m_tabMenu->setVisible(opens);
    m_title->setVisible(!opens);
    m_header->setPosition(opens ? 730 : 730 + middle(m_header).x, 480);
    m_arrow->setDisplayFrame(SpriteFrameCache::shared().find(opens ? "d865_2.png" : "d865_1.png"));
}
void WarFightRankPanel::selectTab(size_t tab) {
    for (size_t i : {0, 1}) m_tabs[i]->setEnabled(i != tab);
    requestPage(1);
}
void WarFightRankPanel::turnPage(int step) {
    const auto& list = G::s_zozuDariRankList;
    if (step < 0 ? list.page > 1 : list.page < list.pageCount) requestPage(list.page + step);
}
void WarFightRankPanel::requestPage(int page, Waiting how) {
    request(
        Protocol::Packet_C2S_WorldCityRankList{m_tabs[0]->isEnabled() ? 0 : ownLord(), uint32_t(page)},
        {S_2_C_WORLD_CITY_RANK_LIST}, [] {}, how);
}
void WarFightRankPanel::showPage() {
    const auto& list = G::s_zozuDariRankList;
    m_pageLabel->setString(outOf(list.page, list.pageCount));
    m_rows->removeAllChildren();
    for (size_t i = 0; i < list.ranks.size(); ++i) {
        const int64_t place = (int64_t(list.page) - 1) * 10 + int64_t(i) + 1;
        addRank(to_str(place), list.ranks[i], 283 - 27 * float(i), place <= 3 ? Yellow : White);
    }
    addRank(list.myRank ? to_str(list.myRank) : "-", list.myRecord, 13, Green);
}
void WarFightRankPanel::addRank(const std::string& place, const Protocol::WorldCityRank& rank, float y,
                                ccColor3B color) {
    addLabel(m_rows, place, {25, y}, color);
    addLabel(m_rows, to_str(rank.score), {87, y}, color);
    addLabel(m_rows, rank.playerName.str(), {205, y}, color);
    addLabel(m_rows, lordName(rank.lordId), {312, y}, color);
}
