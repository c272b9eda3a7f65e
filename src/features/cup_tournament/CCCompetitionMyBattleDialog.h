// The fights of one player, round by round.
#pragma once
#include "features/cup_tournament/CompetitionLayers.h"

class CCCompetitionMyBattleDialog : public CompetitionPopup {
public:
    // Two empty texts mean the player himself.
    CCCompetitionMyBattleDialog(const std::string& serverId, const std::string& name);

private:
    void InitUi(const std::string& title);
};
