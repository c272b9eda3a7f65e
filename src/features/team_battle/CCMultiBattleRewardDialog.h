// What the player's team has won across servers. The model holds "is_leader", "rank" and "score".
#pragma once
#include "ui/CCDialogUiExt.h"

class CCMultiBattleRewardDialog : public CCDialogUiExt<CCMultiBattleRewardDialog> {
    void OnInit() override;
    void OnClick(int) override { Close(); }
};
