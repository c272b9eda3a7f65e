// Shows the rules and the rewards of the team battle.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCMultiBattleInstructionDialog : public CCDialogUiExt<CCMultiBattleInstructionDialog> {
    void OnInit() override;
};
