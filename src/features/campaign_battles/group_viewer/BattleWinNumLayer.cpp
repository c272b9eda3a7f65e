/*
 * Keeps a ranking of teams by victories and draws it on a board with five rows. The ranking runs
 * from most to fewest victories and holds each team at most once. Teams enter it through
 * resetItemInfo(), either one at a time during a replay or all together through
 * showWinNumResult(). Each change ends in showRows(), which copies the ranking into the rows and
 * hides those without a team.
 */
#include "features/campaign_battles/group_viewer/BattleWinNumLayer.h"

#include <algorithm>

#include "ui/FetchedPictures.h"

// The duel must have a winner, because the winning side is used as an index.
CCWinnerInfo CCWinnerInfo::of(const GroupReplay& battle, const GroupReplay::Duel& won, int run) {
    const int side = won.winner();
    return {won.teams[side], side, won.army(side).name, run, battle.sides[side].country};
}
std::string shortCountryName(int country) {
    constexpr const char* keys[] = {"tower.country.su", "tower.country.wu", "tower.country.wei"};
    // Countries count from 1, so 3 reads keys[2], while 0 or 4 gives an empty string.
    return country >= 1 && country <= 3 ? game_str(keys[country - 1]) : "";
}

CCMenuItem* addBoardFlap(CCMenu* menu, const char* icon, CCPoint at, Callback<CCObject*> pressed) {
    // A node can have only one parent, so each state of the button needs its own sprite.
    const auto look = [] { return makeSized("UI/a/a696.png", {60, 62}); };
    auto* flap = add(menu, make<CCMenuItemSprite>(look(), look(), std::move(pressed)), at, 20);
    addSpriteFrame(flap, icon, middle(flap) + CCPoint{10, 0});
    return flap;
}

BattleWinNumLayer::BattleWinNumLayer(Callback<CCObject*> close) {
    scaleToScreen(this);
    CCSprite* board = add(this, makeSized("UI/a/a695.png", {253, 184}), {677, 326}, 1);
    CCSprite* bar = add(board, makeSized("UI/a/a626.png", {245, 33}), {middle(board).x, 184 - 25}, 1);
    addLabel(bar, game_str("battle.label.liansheng"), middle(bar) + CCPoint{0, 5}, Yellow, 20);
    for (size_t i = 0; i < m_rows.size(); ++i) {
        CCNode* row = add(board, make<CCNode>(), {0, 130 - 28 * float(i)}, 1);
        addMultiLineLabel(row, to_str(i + 1) + ".", {32, 0}, {40, 0}, White, AlignLeft);
        m_rows[i] = {row, addMultiLineLabel(row, "", {200, 20}, {140, 0}, {250, 157, 47}, AlignLeft),
                     addMultiLineLabel(row, "", {50, 20}, {180, 0}, White, AlignLeft),
                     addMultiLineLabel(row, "", {32, 20}, {235, 0}, White, AlignLeft)};
    }
    addBoardFlap(add(board, make<MyMenuNotPass>()), "c09_2.png", {-30, 150}, std::move(close));
    showRows();
}

// Adds a team to the board, or moves it to its new place. If other teams have as many victories, it goes above them.
void BattleWinNumLayer::resetItemInfo(const CCWinnerInfo& winner) {
    // The old entry goes first, so that a team with a new count isn't listed twice.
    std::erase_if(m_winners, [&](const CCWinnerInfo& other) { return other.isSameTeam(winner); });
    // With runs of 3, 2, 2 and 1, a new 2 lands in second place. A sixth entry pushes out the last
    // one, which is the new one itself if its run is the smallest.
    const auto place = std::ranges::find_if(m_winners, [&](const auto& other) { return other.run <= winner.run; });
    m_winners.insert(place, winner);
    if (m_winners.size() > m_rows.size()) m_winners.pop_back();
    showRows();
}
void BattleWinNumLayer::showWinNumResult(const GroupReplay& battle) {
    std::vector<CCWinnerInfo> all;
    for (const GroupReplay::Duel& duel : battle.duels) {
        if (duel.winner() < 0) continue;
        const CCWinnerInfo winner = CCWinnerInfo::of(battle, duel, 1);
        const auto known = std::ranges::find_if(all, [&](const auto& other) { return other.isSameTeam(winner); });
        if (known == all.end())
            all.push_back(winner);
        else
            ++known->run;
    }
    clearItemInfo();
    // If A, B and C first win in this order and reach 2, 1 and 2 victories, the board shows C, A,
    // B.
    for (const CCWinnerInfo& winner : all) resetItemInfo(winner);
}
void BattleWinNumLayer::clearItemInfo() {
    m_winners.clear();
    showRows();
}
void BattleWinNumLayer::showRows() {
    for (size_t i = 0; i < m_rows.size(); ++i) {
        m_rows[i].node->setVisible(i < m_winners.size());
        if (i >= m_winners.size()) continue;
        m_rows[i].name->setString(m_winners[i].name);
        m_rows[i].run->setString(to_str(m_winners[i].run) + game_str("battle.label.liansheng1"));
        m_rows[i].country->setString(shortCountryName(m_winners[i].country));
    }
}
