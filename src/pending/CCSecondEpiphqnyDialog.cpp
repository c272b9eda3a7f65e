/*
 * Shows the notice when built, and keeps none of its arguments.
 */
#include "features/epiphany/CCSecondEpiphqnyDialog.h"

#include "pending/StillToCome.h"

CCSecondEpiphqnyDialog::CCSecondEpiphqnyDialog(uint32_t, bool, CCGeneralsPanel*, int, GeneralView*) {
    sayStillToCome();
}
