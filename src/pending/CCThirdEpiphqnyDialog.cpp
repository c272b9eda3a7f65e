/*
 * Shows the notice when built, and leaves the general's view untouched.
 */
#include "features/epiphany/CCThirdEpiphqnyDialog.h"

#include "pending/StillToCome.h"

CCThirdEpiphqnyDialog::CCThirdEpiphqnyDialog(uint32_t, bool, CCGeneralsPanel*, int, GeneralView*) { sayStillToCome(); }
