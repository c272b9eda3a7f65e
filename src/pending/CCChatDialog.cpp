/*
 * Shows the notice when built, and ignores its argument.
 */
#include "features/chat/CCChatDialog.h"

#include "pending/StillToCome.h"

CCChatDialog::CCChatDialog(bool) { sayStillToCome(); }
