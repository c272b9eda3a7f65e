// The rules of the team battle, its rewards, and where the team of the open lobby stands.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCMultiBattleInstructionDialog : public CCDialogUiExt<CCMultiBattleInstructionDialog> {
    void OnInit() override;
};
