/*
 * Shows the notice when built. It doesn't keep the login layer, and its menu does nothing.
 */
#include "login/CCLoginAccountDialog.h"

#include "pending/StillToCome.h"

CCLoginAccountDialog::CCLoginAccountDialog() { sayStillToCome(); }
void CCLoginAccountDialog::setNewLoginLayer(CCNewLoginScene*) {}
void CCLoginAccountDialog::menuOtherLoginCallback(int) {}
