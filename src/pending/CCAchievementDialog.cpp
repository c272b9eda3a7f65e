/*
 * Shows the notice in the dialog's place, and registers it for tab 28.
 */
#include "features/achievements/CCAchievementDialog.h"

#include "pending/StillToCome.h"

CCAchievementDialog::CCAchievementDialog() { sayStillToCome(); }
static const DialogTab<CCAchievementDialog> NAMELESS{28};
