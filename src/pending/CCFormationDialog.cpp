/*
 * Shows the notice from a dialog that is registered for tab 15.
 */
#include "pending/StillToCome.h"
#include "ui/CCDialogBase1.h"

struct CCFormationDialog : CCDialogBase1 {
    CCFormationDialog() { sayStillToCome(); }
};
static const DialogTab<CCFormationDialog> tab{15};
