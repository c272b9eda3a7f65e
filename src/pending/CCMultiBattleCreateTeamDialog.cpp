/*
 * Shows the notice and closes during setup, so no team is created.
 */
#include "features/team_battle/CCMultiBattleCreateTeamDialog.h"

#include "pending/StillToCome.h"

void CCMultiBattleCreateTeamDialog::OnInit() {
    sayStillToCome();
    Close();
}
