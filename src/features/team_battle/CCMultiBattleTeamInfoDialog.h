// The player's team and its members.
#pragma once
#include "features/team_battle/LobbyModel.h"
#include "ui/CCDialogUiExt.h"

class CCMultiBattleTeamInfoDialog : public CCDialogUiExt<CCMultiBattleTeamInfoDialog> {
public:
    CCMultiBattleTeamInfoDialog(const Protocol::CorpsInfo& team, LobbyModel::Stage stage)
        : m_team(team), m_stage(stage) {}

private:
    void OnInit() override;

    Protocol::CorpsInfo m_team;
    const LobbyModel::Stage m_stage;
};
