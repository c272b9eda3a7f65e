// Lists the players for whom the player has cheered.
#pragma once
#include "features/cup_tournament/CompetitionLayers.h"

class CCCompetitionMyCheerDialog : public CompetitionPopup {
public:
    CCCompetitionMyCheerDialog();

private:
    void InitUi();
};
