/*
 * Shows the notice and closes the dialog while it is being set up.
 */
#include "features/general_growth/CCGetMethodDialog.h"

#include "pending/StillToCome.h"

void CCGetMethodDialog::OnInit() {
    sayStillToCome();
    Close();
}
