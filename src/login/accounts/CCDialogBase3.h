// The base class of some account dialogs. It adds their panel.
#pragma once
#include "login/accounts/AccountDialog.h"

class CCDialogBase3 : public AccountDialog {
protected:
    CCDialogBase3();
    // Adds fields for a name, a password, and the same password again.
    void addNewAccountFields();
    void otherLoginEnded() override;
};
