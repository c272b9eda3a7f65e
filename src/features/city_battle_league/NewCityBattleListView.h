// The player's latest battles in the league, each with a link to its replay.
#pragma once
#include "ui/CCDialogViewUiExt.h"

class NewCityBattle;

class NewCityBattleListView : public CCDialogViewUiExt {
public:
    explicit NewCityBattleListView(NewCityBattle* owner) : m_owner(owner) {}

private:
    CCSize OnInit() override;
    void OnClick(int tag) override;

    NewCityBattle* const m_owner;
};
