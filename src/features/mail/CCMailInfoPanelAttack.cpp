#include "features/mail/CCMailInfoPanel.h"
#include "pending/StillToCome.h"

void CCMailInfoPanel::attack(const std::string&) { sayStillToCome(); }
