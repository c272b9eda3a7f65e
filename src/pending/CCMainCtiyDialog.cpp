/*
 * Shows the notice when built, and does nothing on confirmation.
 */
#include "features/city/CCMainCtiyDialog.h"

#include "pending/StillToCome.h"

CCMainCtiyDialog::CCMainCtiyDialog(int) { sayStillToCome(); }
void CCMainCtiyDialog::onOk(bool) {}
