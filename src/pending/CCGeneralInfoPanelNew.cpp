/*
 * Builds a panel without content, so updating a general changes nothing.
 */
#include "features/general_panels/CCGeneralInfoPanelNew.h"

CCGeneralInfoPanelNew::CCGeneralInfoPanelNew() = default;
void CCGeneralInfoPanelNew::updateGeneralInfo(uint32_t) {}
