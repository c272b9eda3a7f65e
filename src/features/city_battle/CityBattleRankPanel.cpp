#include "features/city_battle/CityBattleRankPanel.h"

#include "features/city_battle/CityBattle.h"
#include "features/tile_war/WarWidgets.h"
#include "state/city_battle.h"
#include "ui/BlockTouchLayer.h"
#include "ui/Overlay.h"

static constexpr int RankPanelTag = 1004325;

void CityBattleRankPanel::openCityBattleRankPanel() {
    closeCityBattleRankPanel();
    openOverlay<CityBattleRankPanel>(RankPanelTag, 50, nullptr);
}
void CityBattleRankPanel::closeCityBattleRankPanel() { closeOverlay(RankPanelTag); }

CityBattleRankPanel::CityBattleRankPanel() {
    scaleToScreen(this);
    setPosition(510 * G::scaleX, 67 * G::scaleY);
    m_back = addSprite(this, "UI/a/a493.png", {}, BottomLeft);
    // Blocks touches. Otherwise they would reach the lobby's buttons for the battlefields, which lie below this panel.
    add(this, make<BlockTouchLayer>(ccColor4B{}, CCRect{{510, 67}, m_back->getContentSize()}));
    auto* menu = add(this, make<MyMenuNotPass>());
    constexpr Frames tab{"c264_1.png", "c264_2.png", "c264_2.png"};
    m_tabs[Week] = addTextBtn(menu, {Week, tab, "cities.battle.text122", {70, 338}, Cream, 14});
    m_tabs[Total] = addTextBtn(menu, {Total, tab, "cities.battle.text123", {160, 338}, Cream, 14});
    OnClick(Week);
    for (uint32_t id : {S_2_C_CITY_DEFENSE_BATTLE_WEEK_CREDIT_RANK, S_2_C_CITY_DEFENSE_BATTLE_TOTAL_CREDIT_RANK})
        await(
            {id}, [this] { OnClick(m_tabs[Week]->isEnabled() ? Total : Week); }, EachTime);
}

void CityBattleRankPanel::list(const auto& ranking) {
    const auto shown = [](auto credit) {
        return std::make_signed_t<decltype(credit)>(credit) > 0 ? to_str(credit) : "";
    };
    std::vector<RankLine> lines;
    for (const auto& place : ranking.places) lines.push_back({shown(place.credit), place.name.str(), place.country});
    addRankLines(*this, m_back, lines, ranking.ownRank, shown(ranking.ownCredit));
}

void CityBattleRankPanel::OnClick(int tab) {
    m_tabs[Week]->setEnabled(tab != Week);
    m_tabs[Total]->setEnabled(tab != Total);
    m_back->removeAllChildren();
    tab == Week ? list(G::s_cityBattleWeekRank) : list(G::s_cityBattleTotalRank);
}
