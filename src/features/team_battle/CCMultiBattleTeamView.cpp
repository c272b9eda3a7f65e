/*
 * Lays out the model's current page of teams from top to bottom, with a join button on the rows
 * that mayJoin accepts. The ids of the shown teams are copied while the rows are built. A click
 * therefore joins the team the player sees, even if the model's page has been replaced since.
 */
#include "features/team_battle/CCMultiBattleTeamView.h"

#include "features/team_battle/CCMultiBattleDialog.h"
#include "ui/CountryFlag.h"
#include "ui/Numbers.h"

CCSize CCMultiBattleTeamView::OnInit() {
    auto* menu = add(m_content, make<MyMenu>(), {}, 50);
    float height = 0;
    for (const Protocol::CorpsInfo& team : m_lobby.model().page) {
        addTeam(team, {500, 80 - height});
        // Also stored for a team without a button, so that tags keep matching rows: the third team
        // gets tag 3, and OnClick reads index 2.
        m_teamIds.push_back(team.teamId);
        if (m_lobby.model().mayJoin(team))
            addTextBtn(menu, {int(m_teamIds.size()), "c232", "multibattle.text30", {663, 66 - height}, White, 16});
        height += 93;
    }
    return {0, height + 10};
}

void CCMultiBattleTeamView::addTeam(const Protocol::CorpsInfo& team, CCPoint at) {
    CCSprite* row = addSprite(m_content, "UI/a/a685.png", at);
    Pieces title{{team.leaderName.str() + game_str("multibattle.text14"), Sand}};
    if (CCMultiBattleDialog::isNeedShowServerId(team.serverId.str()))
        title.insert(title.begin(), {"[" + team.serverName.str() + "]", Green});
    Widgets().addRow(row, title, {middle(row).x, row->getContentSize().height - 17}, 16);
    if (const CountryFlag* country = CountryFlag::of(team.country))
        addPlate(row, "UI/a/a686_" + to_str(team.country) + ".png", {25, 45}, game_str(country->key), Gold, 24);

    const auto addFigure = [&](const char* key, CCPoint captionAt, const std::string& value, ccColor3B color = Sand) {
        addLabel(row, game_str(key), captionAt, White, AlignRight, 14);
        addLabel(row, value, captionAt + CCPoint{698, 0}, color, AlignLeft, 14);
    };
    // Red marks a team that still has room; a full one is shown in sand.
    addFigure("multibattle.text6", {-205, 42}, outOf(team.memberCount, team.MostMembers),
              team.memberCount < team.MostMembers ? Red : Sand);
    addFigure("multibattle.text16", {-78, 42}, to_str(team.needLevel));
    addFigure("multibattle.text7", {-205, 22}, to_str(team.power));
    addFigure("multibattle.text17", {-78, 22}, to_str(team.needPower));
}

void CCMultiBattleTeamView::OnClick(int tag) { m_lobby.join(m_teamIds[size_t(tag - 1)]); }
