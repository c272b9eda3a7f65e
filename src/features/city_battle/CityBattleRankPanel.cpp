#include "features/city_battle/CityBattleRankPanel.h"

#include "config/lookups/worldMap.h"
#include "features/city_battle/CityBattle.h"
#include "net/messages/character.h"
#include "ui/Numbers.h"
#include "ui/Overlay.h"

using G = GlobelValue;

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
    auto* menu = add(this, make<CCMenu>());
    constexpr Frames tab{"c264_1.png", "c264_2.png", "c264_2.png"};
    m_tabs[Week] = addTextBtn(menu, {Week, tab, "cities.battle.text122", {70, 338}, Cream, 14});
    m_tabs[Total] = addTextBtn(menu, {Total, tab, "cities.battle.text123", {160, 338}, Cream, 14});
    OnClick(Week);
}

void CityBattleRankPanel::list(const auto& ranking) {
    const auto withSign = [](auto credit) { return std::make_signed_t<decltype(credit)>(credit); };
    int row = 0;
    for (const auto& place : ranking.places) {
        addPlace(float(306 - 29.3 * row), to_str(row + 1), withSign(place.credit), place.name.str(), place.country,
                 row < 3 ? Yellow : Cream);
        ++row;
    }
    addPlace(13, ranking.ownRank >= 1 && ranking.ownRank <= 99 ? to_str(ranking.ownRank) : "-",
             withSign(ranking.ownCredit), G::accinfo.roleName.str(), G::charInfo.country, Green);
}
void CityBattleRankPanel::addPlace(float y, const std::string& rank, int64_t credit, const std::string& name,
                                   int country, ccColor3B color) {
    addNumber(m_back, {15, y}, Middle, color)->setString(rank);
    addNumber(m_back, {68, y}, Middle, color)->setString(credit > 0 ? to_str(credit) : "");
    addLabel(m_back, name, {182, y}, color, 18);
    addLabel(m_back, CCDataTools::getCountryShortName(country), {272, y}, color, 18);
}

void CityBattleRankPanel::OnClick(int tab) {
    m_tabs[Week]->setEnabled(tab != Week);
    m_tabs[Total]->setEnabled(tab != Total);
    m_back->removeAllChildren();
    tab == Week ? list(G::s_cityBattleWeekRank) : list(G::s_cityBattleTotalRank);
}
