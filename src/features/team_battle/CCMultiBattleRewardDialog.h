// Shows what the player's team has won in the battle across servers. The model contains "is_leader", "rank" and
// "score".
#pragma once
#include "ui/CCDialogUiExt.h"

class CCMultiBattleRewardDialog : public CCDialogUiExt<CCMultiBattleRewardDialog> {
    void OnInit() override;
    void OnClick(int) override { Close(); }
};
