// Shows the rules and the rewards of the team battle, and the rank of the player's team.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCMultiBattleInstructionDialog : public CCDialogUiExt<CCMultiBattleInstructionDialog> {
    void OnInit() override;
};
