/*
 * Lays out one row for each battle in the view's copy of the log: the change, the battle's age, a
 * summary and a replay link. The links get consecutive tags from `FirstReplay` in row order, and
 * `OnClick` turns a tag back into an index into the same copy. Rows and entries must therefore
 * keep the same order.
 */
#include "features/city_battle_league/NewCityBattleListView.h"

#include "features/city_battle_league/League.h"
#include "features/city_battle_league/NewCityBattle.h"
#include "scenes/battle/ReportLink.h"
#include "ui/keepText.h"

namespace {

constexpr int FirstReplay = 520;

// Uses the largest unit that fits and drops the remainder: 7300 seconds fail the day test, pass
// the hour test and give 2. A battle time equal to `League::now()` or later gives an empty text.
std::string timeSinceBattle(const Protocol::TournamentLog& battle) {
    const int64_t passed = League::now() - battle.battleTime;
    if (passed >= 86400) return game_str("new.city.battle.history.text14", passed / 86400);
    if (passed >= 3600) return game_str("new.city.battle.history.text13", passed / 3600);
    if (passed >= 60) return game_str("new.city.battle.history.text12", passed / 60);
    return passed > 0 ? game_str("new.city.battle.history.text11", passed) : "";
}

std::string summaryOfBattle(const Protocol::TournamentLog& battle) {
    const std::string amounts = to_str(battle.amount1) + game_str("new.city.battle.history.text08") + "," +
                                to_str(battle.amount2) + game_str("new.city.battle.history.text09");
    const char* outcome = battle.detail ? "new.city.battle.history.text06" : "new.city.battle.history.text07";
    return game_str("new.city.battle.history.text04", "[" + battle.server.str() + "]" + battle.name.str(),
                    game_str(outcome, "", "", amounts),  // this text may contain the amounts, too
                    amounts);
}

}  // namespace

CCSize NewCityBattleListView::OnInit() {
    constexpr ccColor3B Figures{244, 241, 0};
    float height = 0;
    int tag = FirstReplay;
    for (const Protocol::TournamentLog& battle : m_battles) {
        CCNode* row = add(m_content, make<CCNode>(), {600, 90 - height});
        addSpriteFrame(row, battle.mark ? "d936_2.png" : "d936_1.png", {-5, -5})->setScale(0.7f);
        const char* change = battle.amount1 > 0 ? "new.city.battle.history.text02" : "new.city.battle.history.text03";
        addLabel(row, game_str(change, battle.amount1), {-5, -25}, Figures, 12);
        // The age keeps growing, so the label gets a function instead of a fixed text. The
        // function holds its own copy of the battle and doesn't depend on the loop's reference.
        keepText(addLabel(row, "", {-5, -45}, Figures, 12), [battle] { return timeSinceBattle(battle); });
        addMultiLineLabel(row, summaryOfBattle(battle), {145, 0}, {20, 5}, {178, 178, 178}, AlignLeft, 16, TopLeft);
        addLabelBtn(add(row, make<MyMenu>()), tag++, game_str("new.city.battle.history.text10"), {145, -65},
                    League::Bright);
        addLabel(row, game_str("new.city.battle.history.text17"), {50, -65}, League::Ivory);
        height += 80;
    }
    return {0, height};
}

void NewCityBattleListView::OnClick(int tag) {
    if (m_owner->getIsMatch()) return refuse("new.city.battle.text18");
    // A tag below `FirstReplay` becomes a huge number when converted to `size_t`, so this single
    // comparison rejects tags on both sides of the range.
    if (const size_t row = size_t(tag - FirstReplay); row < m_battles.size())
        replayBattle(m_battles[row].reportId, m_battles[row].reportHost.str());
}
