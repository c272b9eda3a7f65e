#include "login/CCLoginAccountDialog.h"

#include "ui/CCNoticeLayer.h"

CCLoginAccountDialog::CCLoginAccountDialog() {
    CCNoticeLayer::sharedNoticeLayer()->showMsgCont("The login of another account is still to come", "0xffff99",
                                                    {400, 240});
}
void CCLoginAccountDialog::setNewLoginLayer(CCNewLoginScene*) {}
void CCLoginAccountDialog::menuOtherLoginCallback(int) {}
