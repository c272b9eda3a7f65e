// The system menu. It closes when it opens a page. Some pages, like the settings, open it again when they close.
#pragma once
#include "ui/Dialog.h"

// The backdrop and the close button that the menu shares with its pages and with the dialogs about platform friends.
class SystemPage : public Dialog {
protected:
    explicit SystemPage(CCMenu* menu, int z = 10000);

    CCMenu* const m_menu;
};

class CCSysDialog : public SystemPage {
public:
    // `NotOpen` and `Certification` have no button.
    enum Entry { Account = 1, Settings, Forum, BugReport, Site, Vip, Share, NotOpen, Certification };

    CCSysDialog();
    void OnClick(int entry) override;
    // Call it after `CCGameHttp::checkBindPhone`. If the account has no phone number yet, this opens the dialog for
    // linking one.
    void waitCheckBindPhone();
    // Timers that wait for the account's data, or until the platform has switched or cancelled the account. The game
    // starts none of them.
    void getSingleAccInfoRes(float);
    void tulvaSwitchAccount(float);
    void tulvaCancelAccount(float);

private:
    void giveWayTo(CCNode* dialog);
};
