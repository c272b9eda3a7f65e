/*
 * Shows one fixed notice through the shared notice layer, so that all unfinished places answer
 * alike.
 */
#include "pending/StillToCome.h"

#include "ui/CCNoticeLayer.h"

void sayStillToCome() { CCNoticeLayer::sharedNoticeLayer()->showMsg("pending.text1", "0xffff99", {400, 240}); }
