/*
 * Shows the notice and closes during setup, so no reward is requested.
 */
#include "features/team_battle/CCMultiBattleRewardDialog.h"

#include "pending/StillToCome.h"

void CCMultiBattleRewardDialog::OnInit() {
    sayStillToCome();
    Close();
}
