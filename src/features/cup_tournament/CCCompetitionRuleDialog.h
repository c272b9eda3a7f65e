// Shows the tournament's rules and the rewards of each round.
#pragma once
#include "features/cup_tournament/CompetitionLayers.h"

class CCCompetitionRuleDialog : public CompetitionPopup {
public:
    CCCompetitionRuleDialog();
};
