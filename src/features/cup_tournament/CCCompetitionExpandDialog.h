// A menu above the tournament: it leads to the army's preparation, the rules, and the player's own fights and cheers.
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
