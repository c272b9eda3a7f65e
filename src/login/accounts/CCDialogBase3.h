// The frame of the account dialogs that are opened in the running game.
#pragma once
#include "login/accounts/AccountDialog.h"

class CCDialogBase3 : public AccountDialog {
protected:
    CCDialogBase3();
    // A name and a password, twice.
    void addNewAccountFields();
    void otherLoginEnded() override;
};
