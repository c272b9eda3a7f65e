// Gives the role of a guest a new account with a name.
#pragma once
#include "login/accounts/BindDialog.h"

class CCLoginBindDialog : public BindDialog {
public:
    CCLoginBindDialog();
    void waitOtherSdkLogin(float);  // one platform's account takes the guest's over

private:
    void waitRegisterRes(bool succeeded, int32_t code);
    const char* bindFault() const override;
};

// Gives it to an account that there is already.
class CCBindOldAccountDialog : public BindDialog {
public:
    CCBindOldAccountDialog();

private:
    void waitLoginRes(bool succeeded, int32_t code);
    const char* bindFault() const override { return "accountmanager.bind.error"; }
};
