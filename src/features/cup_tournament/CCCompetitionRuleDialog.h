// The rules, and what each round brings.
#pragma once
#include "features/cup_tournament/CompetitionLayers.h"

class CCCompetitionRuleDialog : public CompetitionPopup {
public:
    CCCompetitionRuleDialog();
};
