// The system menu. Its pages take its place, and open it again when they are closed.
#pragma once
#include "ui/Dialog.h"

// The backdrop and the close button of the menu and of its pages.
class SystemPage : public Dialog {
protected:
    explicit SystemPage(CCMenu* menu, int z = 10000);

    CCMenu* const m_menu;
};

class CCSysDialog : public SystemPage {
public:
    // The last two have no button.
    enum Entry { Account = 1, Settings, Forum, BugReport, Site, Vip, Share, NotOpen, Certification };

    CCSysDialog();
    void OnClick(int entry) override;
    // After `CCGameHttp::checkBindPhone`: leads to the binding unless the account has a phone.
    void waitCheckBindPhone();
    // Timers for the older account panels, and for a channel that changes or gives up the account by itself.
    void getSingleAccInfoRes(float);
    void tulvaSwitchAccount(float);
    void tulvaCancelAccount(float);

private:
    void giveWayTo(CCNode* dialog);
};
