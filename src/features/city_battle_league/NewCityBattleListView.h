// The player's latest battles in the league, each with a link to its replay.
#pragma once
#include "state/city_battle_league.h"
#include "ui/CCDialogViewUiExt.h"

class NewCityBattle;

class NewCityBattleListView : public CCDialogViewUiExt {
public:
    explicit NewCityBattleListView(NewCityBattle* owner) : m_owner(owner) {}

private:
    CCSize OnInit() override;
    void OnClick(int tag) override;

    NewCityBattle* const m_owner;
    // A copy of the log. Otherwise a new battle could change the row whose link the player is tapping.
    const std::vector<Protocol::TournamentLog> m_battles = G::s_tournamentLoadLog.logs;
};
