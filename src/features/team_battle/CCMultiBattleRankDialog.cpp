/*
 * Draws the ranking as rows on a panel and, while a finger rests on a row, a tip with that team's
 * details. `OnInit` builds everything from `m_teams`, and each new ranking from the server
 * replaces `m_teams` before the dialog is refreshed. The tip starts hidden, and `showTip` only
 * fills, moves and shows it.
 */
#include "features/team_battle/CCMultiBattleRankDialog.h"

#include "features/team_battle/TeamBattle.h"
#include "state/team_battle.h"
#include "ui/CountryFlag.h"

static const Opens<CCMultiBattleRankDialog> NAMELESS{
    [] { make<CCMultiBattleRankDialog>(G::s_crossServerCorpsBattleRank.teams)->open(); }};

void CCMultiBattleRankDialog::OnInit() {
    PauseOpener();
    AddCmdIdObserver({S_2_C_CROSS_SERVER_CORPS_BATTLE_RANK});
    TeamBattle::darken(m_backdrop);
    m_panel = addSprite(this, "UI/a/a693.png", {400, 240});
    const CCPoint top{middle(m_panel).x, m_panel->getContentSize().height};
    addSprite(m_panel, "UI/a/a626.png", top - CCPoint{0, 22});
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 50), {1, "c272", "", {535, 425}});
    addLabel(m_panel, game_str("multibattle.rank.text1"), top - CCPoint{0, 17}, Yellow);
    addLabel(m_panel, game_str("multibattle.rank.text2"), top + CCPoint{-70, -55});
    addLabel(m_panel, game_str("multibattle.rank.text3"), top + CCPoint{95, -55});
    // Row 0 lies at 312 and row 9 at 19.5, which fits the strips of 33 in `OnDragBegin`.
    for (size_t row = 0; row < m_teams.size(); ++row) addTeam(m_teams[row], 312 - 32.5f * float(row));

    static constexpr const char* tips[] = {"multibattle.rank.tip1", "multibattle.rank.tip2", "multibattle.rank.tip3",
                                           "multibattle.rank.tip4", "multibattle.rank.tip5", "multibattle.rank.tip6",
                                           "multibattle.rank.tip7"};
    m_tipLayer = add(this, make<CCLayerColor>(ccColor4B{0, 0, 0, 180}, 250.f, 200.f), {}, 100);
    m_tipLayer->setVisible(false);
    // The seven lines run from 180 down to 24, within the tip's height of 200.
    for (size_t line = 0; line < m_tipValueLabels.size(); ++line) {
        const float y = 180 - 26 * float(line);
        addLabel(m_tipLayer, game_str(tips[line]), {-255, y}, White, AlignRight);
        m_tipValueLabels[line] = addLabel(m_tipLayer, "", {445, y}, Yellow, AlignLeft);
    }
}

bool CCMultiBattleRankDialog::OnCmdIdObserver(int) {
    m_teams = G::s_crossServerCorpsBattleRank.teams;
    Refresh();
    return true;
}

void CCMultiBattleRankDialog::addTeam(const Protocol::CorpsInfo& team, float y) {
    static constexpr ccColor3B best[] = {{250, 157, 47}, {185, 0, 255}, {131, 3, 0}};
    // The range check comes first, because `rank - 1` must be a valid index.
    const ccColor3B color = team.rank >= 1 && team.rank <= 3 ? best[team.rank - 1] : White;
    addCountryFlag(this, m_panel, team.country, {25, y}, color);
    addLabel(m_panel, to_str(team.rank) + "." + team.leaderName.str(), {400, y}, color, AlignLeft, 13);
    addLabel(m_panel, to_str(team.score), {240, y}, color, 13);
}

int CCMultiBattleRankDialog::OnDragBegin(CCPoint onScreen) {
    const CCPoint at = m_panel->convertToNodeSpace(onScreen);
    // Below 330 there are ten strips, counted from the top: a touch at 300 gives 9 - 9 = row 0,
    // one at 20 gives row 9. At 330 the row would become -1.
    if (at.x < 0 || at.x > 300 || at.y < 0 || at.y >= 330) return 0;
    const size_t row = size_t(9 - int(at.y / 33));
    // The tip belongs to the dialog, so the panel's lower left corner is added to the point. For
    // the upper three rows it is lowered by its own height of 200, so it opens downwards.
    if (row < m_teams.size() && m_teams[row].leaderName.length > 0)
        showTip(m_panel->getPosition() - middle(m_panel) + at + CCPoint{15, row <= 2 ? -200.f : 0.f}, m_teams[row]);
    return 0;
}

void CCMultiBattleRankDialog::showTip(CCPoint at, const Protocol::CorpsInfo& team) {
    // The order must match `tips` in `OnInit`, because captions and values meet by index alone.
    const std::string values[] = {team.leaderName.str(), to_str(team.teamId),      to_str(team.rank),
                                  to_str(team.score),    to_str(team.memberCount), to_str(team.power),
                                  team.serverName.str()};
    for (size_t line = 0; line < m_tipValueLabels.size(); ++line) m_tipValueLabels[line]->setString(values[line]);
    m_tipLayer->setPosition(at);
    m_tipLayer->setVisible(true);
}
