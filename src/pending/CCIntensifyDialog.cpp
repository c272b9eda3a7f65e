/*
 * Shows the notice from a dialog that is registered for tab 5.
 */
#include "pending/StillToCome.h"
#include "ui/CCDialogBase1.h"

struct CCIntensifyDialog : CCDialogBase1 {
    CCIntensifyDialog() { sayStillToCome(); }
};
static const DialogTab<CCIntensifyDialog> tab{5};
