// Logs in with another account on the same server.
#pragma once
#include "login/accounts/CCDialogBase3.h"

class CCExchangeAccountDialog : public CCDialogBase3 {
public:
    explicit CCExchangeAccountDialog(bool fromChannel);

private:
    void waitLoginRes(bool succeeded, int32_t code);
    void waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code);
};

// Registers another account. The player stays logged in with the current one.
class CCNewAccountRegisterDialog : public CCDialogBase3 {
public:
    CCNewAccountRegisterDialog();

private:
    void waitRegisterRes(bool succeeded, int32_t code);
};

class CCRetrievePasswordsDialog : public CCDialogBase3 {
public:
    CCRetrievePasswordsDialog();
};
