// Changes the password of the current account.
#pragma once
#include "login/accounts/AccountDialog.h"

// Holds the new password in a member from the request to the answer, so that it is stored only
// after a success.
class CCExchangePasswordsDialog : public AccountDialog {
public:
    CCExchangePasswordsDialog();
    void menuCloseCallback(CCObject* sender = nullptr) override;

private:
    void menuCallback();
    void waitLoginRes(bool succeeded, int32_t code);
    void clearAll();

    TextFieldTTFDefaultTest* m_old;
    std::string m_new;
};
