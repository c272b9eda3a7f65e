// Registers an account for a guest, and binds his role to it.
#pragma once
#include "login/accounts/BindDialog.h"

class CCLoginBindDialog : public BindDialog {
public:
    CCLoginBindDialog();
    void waitOtherSdkLogin(float);  // binds the guest to his account at an outside platform

private:
    void waitRegisterRes(bool succeeded, int32_t code);
    const char* bindFault() const override;
};

// Binds a guest's role to an account that exists already.
class CCBindOldAccountDialog : public BindDialog {
public:
    CCBindOldAccountDialog();

private:
    void waitLoginRes(bool succeeded, int32_t code);
    const char* bindFault() const override { return "accountmanager.bind.error"; }
};
