#include "features/achievements/CCAchievementDialog.h"

#include "pending/StillToCome.h"

CCAchievementDialog::CCAchievementDialog() { sayStillToCome(); }
static const DialogTab<CCAchievementDialog> tab{28};
