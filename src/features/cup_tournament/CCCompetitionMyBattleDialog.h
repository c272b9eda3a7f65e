// Lists the fights of one player, round by round.
#pragma once
#include "features/cup_tournament/CompetitionLayers.h"

class CCCompetitionMyBattleDialog : public CompetitionPopup {
public:
    // Two empty texts select the player's own fights.
    CCCompetitionMyBattleDialog(const std::string& serverId, const PlayerName& name);

private:
    void InitUi(const std::string& title);
};
