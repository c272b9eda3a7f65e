// Shows the period, the rules and the boxes of the special battle.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCSpecialBattleExplainDialog : public CCDialogUiExt<CCSpecialBattleExplainDialog> {
    void OnInit() override;
    void OnClick(int) override { Close(); }
};
