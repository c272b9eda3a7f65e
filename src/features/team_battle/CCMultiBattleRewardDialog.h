// Shows the player's reward for the team battle. Pass "is_leader", "rank" and "score" as JSON when you open it.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCMultiBattleRewardDialog : public CCDialogUiExt<CCMultiBattleRewardDialog> {
    void OnInit() override;
    void OnClick(int) override { Close(); }
};
