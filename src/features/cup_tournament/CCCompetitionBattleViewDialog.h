// Shows a pair of players that the player has chosen in the bracket.
#pragma once
#include "features/cup_tournament/CompetitionPairPanel.h"
#include "net/Until.h"

class CCCompetitionBattleViewDialog : public CompetitionPopup {
public:
    CCCompetitionBattleViewDialog(const CompetitionPairPanel::Setting& setting, int serialNo);

private:
    void InitUi(const CompetitionPairPanel::Setting& setting);

    static inline CompetitionPairPanel::Rob s_rob{0, 0};
    static inline const Until s_hasNotRobbed{AnotherRole, s_rob};
};
