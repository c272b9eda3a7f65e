/*
 * Accepts requests to update the panel, but changes nothing.
 */
#include "features/general_training/CCGeneralsPanel.h"

void CCGeneralsPanel::updateGeneralInfo() {}
