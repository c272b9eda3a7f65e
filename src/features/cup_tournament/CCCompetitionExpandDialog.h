// Shortcuts over the tournament: to prepare and save the army, to the rules and to the player's own histories.
#pragma once
#include "features/cup_tournament/CompetitionLayers.h"

class CCCompetitionExpandDialog : public CompetitionPopup {
public:
    CCCompetitionExpandDialog();
    ~CCCompetitionExpandDialog() override;
    void menuCloseCallback(CCObject* = nullptr) override;

private:
    enum { Formation = 1, Intensify, Save = 5, Rules, MyBattles, MyCheers, Leave, Close, Strategy };

    void OnClick(int tag) override;
    void save();
};
