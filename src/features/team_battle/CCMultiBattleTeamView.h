// A page of the lobby's list of teams.
#pragma once
#include "features/team_battle/LobbyModel.h"
#include "ui/CCDialogViewUiExt.h"

class CCMultiBattleDialog;

class CCMultiBattleTeamView : public CCDialogViewUiExt {
public:
    explicit CCMultiBattleTeamView(CCMultiBattleDialog& lobby) : m_lobby(lobby) {}

private:
    CCSize OnInit() override;
    void OnClick(int tag) override;
    void addTeam(const Protocol::CorpsInfo& team, CCPoint at);

    CCMultiBattleDialog& m_lobby;
    std::vector<int32_t> m_teamIds;  // ids of the displayed teams; the model may already have newer ones
};
