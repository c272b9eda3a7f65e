// The menu that opens above the main dialog of the cup tournament.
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
