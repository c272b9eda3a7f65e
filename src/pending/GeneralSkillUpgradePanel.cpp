/*
 * Shows the notice when built, and upgrades nothing.
 */
#include "features/general_training/GeneralSkillUpgradePanel.h"

#include "pending/StillToCome.h"

GeneralSkillUpgradePanel::GeneralSkillUpgradePanel(uint32_t, CCDialogBase1*) { sayStillToCome(); }
