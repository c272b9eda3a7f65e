// Founds a team, or changes what it asks of those who join.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCMultiBattleCreateTeamDialog : public CCDialogUiExt<CCMultiBattleCreateTeamDialog> {
    void OnInit() override;
};
