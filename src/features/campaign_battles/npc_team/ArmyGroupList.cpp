/*
 * Shows one page of the teams in G::teamInfoList in a fixed set of rows. The constructor creates
 * the rows once, and updataTeamList then hides them or has fill write a team into them. fill also
 * stores the id of the team as the tag of the row's join button, which ties a tap to the team on
 * display.
 */
#include "features/campaign_battles/npc_team/ArmyGroupList.h"

#include "config/lookups/worldMap.h"
#include "state/isPlayer.h"
#include "state/npc_team.h"
#include "state/PlayerQueries.h"
#include "ui/Numbers.h"

ArmyGroupList::ArmyGroupList(Callback<int32_t> join) : m_join(std::move(join)) {
    m_menu = add(this, make<MyMenu>(), {}, 2);
    const float centre = middle(addSprite(this, "UI/a/a140.png", {}, BottomLeft)).x;
    m_emptyHint = add(this, make<CCNode>());
    addSprite(m_emptyHint, "UI/a/a132.png", {centre, 290});
    addPlate(m_emptyHint, "UI/a/a133.png", {centre, 192}, game_str("dialog.af.nogroup"), White, 15);
    for (size_t i = 0; i < m_rows.size(); ++i) {
        Row& row = m_rows[i];
        row.plate = addSprite(this, "UI/a/a131.png", {157, 330 - 94 * float(i)});
        row.name = addLabel(row.plate, "", {64, 78}, Straw, AlignLeft, 15);
        row.count = addNumber(row.plate, {}, LeftMiddle);
        const auto addBox = [&](const char* key, float y) {
            CCSprite* box = addSprite(row.plate, "UI/a/a130.png", {91, y});
            addLabel(box, game_str(key), {40, middle(box).y}, White, 15);
            return box;
        };
        CCSprite *level = addBox("dialog.af.lvllimit", 54), *restriction = addBox("dialog.af.teamlimit", 29);
        row.level = addNumber(level, {120, middle(level).y});
        row.restriction = addLabel(restriction, "", {120, middle(restriction).y}, Straw, 15);
        // The button belongs to the menu and not to the plate, so it doesn't follow the plate. Its
        // position uses the same step of 94, and updataTeamList has to show and hide it
        // separately.
        row.join = addTextBtn(m_menu, {0, "c58", "dialog.af.join", {242, 326 - 94 * float(i)}});
    }
}

void ArmyGroupList::updataTeamList(int page) {
    const auto& teams = G::teamInfoList;
    m_emptyHint->setVisible(teams.empty());
    // Pages count from 1. The offset is limited to the size of the list, so a page past the end
    // gives hidden rows instead of an iterator beyond the end.
    auto team = std::next(teams.begin(), std::min(int(teams.size()), (page - 1) * NpcTeam::TeamsAPage));
    for (const Row& row : m_rows) {
        row.plate->setVisible(team != teams.end());
        show(row.join, team != teams.end());
        if (team != teams.end()) fill(row, *team++);
    }
}
void ArmyGroupList::fill(const Row& row, const Protocol::NpcMutiBattleTeamInfo& team) {
    const bool isLocal = isOwnServer(team.serverId.str());
    std::string name = team.leaderName.str();
    // The server is added only for a team from another server whose name is known, as in
    // "[S2]Ann".
    if (const std::string server = nameOfServer(team.serverId.str()); !isLocal && !server.empty())
        name = "[" + server + "]" + name;
    if (team.orderFree == 1) name += "(" + game_str("dialog.af.info9") + ")";
    row.name->setString(name);
    row.count->setString(outOf(team.memberCount, NpcTeam::rules().number("maxPlayer")));
    // The count follows the name, so the name must be set first. A name 100 wide puts the count at
    // 171.
    row.count->setPosition(row.name->getContentSize().width + 71, 78);
    row.level->setString(to_str(team.level));
    // Only the first restriction that applies is shown. The limit to one server comes first, but
    // only for a player from another server, then the legion, then the country.
    row.restriction->setString(team.sameServerOnly && !isLocal ? game_str("dialog.af.text4")
                               : team.legionId != 0            ? team.legionName.str()
                               : team.country == 0             ? game_str("dialog.af.text3")
                                                   : CCDataTools::getCountryTypeXml(int(team.country)).text("name"));
    // The team is recognised by its address, so fill must get a reference to the entry in the list
    // and not a copy.
    const ccColor3B color = &team == NpcTeam::find(G::createId) ? ccColor3B{51, 204, 255} : Straw;
    for (CCNode* label : std::initializer_list<CCNode*>{row.name, row.count, row.restriction}) label->setColor(color);
    // If this row gets another team while a finger is on its button, cancel the tap. Otherwise the player would join
    // the wrong team.
    if (row.join->getTag() != int32_t(team.teamId) && m_menu->getOnSelectItem() == row.join) m_menu->setIsMoved(true);
    // The tag changes last, because the test above compares it with the team that the row showed
    // before.
    row.join->setTag(int32_t(team.teamId));
}
