// The system menu. It closes when one of its buttons opens another dialog. Some of these dialogs, like the settings,
// open the menu again when they close.
#pragma once
#include "ui/Dialog.h"

// Base class of the system menu and of similar dialogs. It adds their backdrop and their close button.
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
    // Call it after `CCGameHttp::checkBindPhone`. It opens the dialog for linking a phone number, unless the service
    // says that the account already has one.
    void waitCheckBindPhone();
    // Timers that wait for the account's data, or until the platform has switched the account. The game starts none of
    // them.
    void getSingleAccInfoRes(float);
    void tulvaSwitchAccount(float);
    void tulvaCancelAccount(float);

private:
    void giveWayTo(CCNode* dialog);
};
