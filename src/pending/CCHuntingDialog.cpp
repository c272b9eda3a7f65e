/*
 * Shows the notice as soon as the dialog is built.
 */
#include "features/hunting/CCHuntingDialog.h"

#include "pending/StillToCome.h"

CCHuntingDialog::CCHuntingDialog() { sayStillToCome(); }
