/*
 * Shows the notice from a dialog that is registered for tab 17.
 */
#include "features/medals/CCMedalDialog.h"

#include "pending/StillToCome.h"

CCMedalDialog::CCMedalDialog() { sayStillToCome(); }
static const DialogTab<CCMedalDialog> tab{17};
