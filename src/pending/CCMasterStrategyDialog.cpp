/*
 * Shows the notice from a dialog that is registered for tab 71.
 */
#include "pending/StillToCome.h"
#include "ui/CCDialogBase1.h"

struct CCMasterStrategyDialog : CCDialogBase1 {
    CCMasterStrategyDialog() { sayStillToCome(); }
};
static const DialogTab<CCMasterStrategyDialog> NAMELESS{71};
