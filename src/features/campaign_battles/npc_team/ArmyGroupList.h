// Lists the teams that gather against an army, four on a page.
#pragma once
#include "features/campaign_battles/npc_team/NpcTeam.h"

class CCLabelBMFont;
class MyMenu;

class ArmyGroupList : public CCLayer, Widgets {
public:
    explicit ArmyGroupList(Callback<int32_t> join);
    void updataTeamList(int page);

private:
    struct Row {
        CCNode* plate;
        CCLabel *name, *restriction;
        CCLabelBMFont *count, *level;
        CCMenuItem* join;
    };
    // Hands the id straight to the callback from the constructor. The lobby's `join` looks the
    // team up again by that id, because the list may have changed since the row was filled.
    void OnClick(int teamId) override { m_join(teamId); }
    void fill(const Row& row, const Protocol::NpcMutiBattleTeamInfo& team);

    const Callback<int32_t> m_join;
    MyMenu* m_menu;
    CCNode* m_emptyHint;
    std::array<Row, NpcTeam::TeamsAPage> m_rows;
};
