/*
 * Shows the notice and closes during setup, before any team is displayed.
 */
#include "features/team_battle/CCMultiBattleTeamInfoDialog.h"

#include "pending/StillToCome.h"

void CCMultiBattleTeamInfoDialog::OnInit() {
    sayStillToCome();
    Close();
}
