// A new account, by a name and a password.
#pragma once
#include "login/road/LoginPanel.h"

class CCRegisterDialog : public LoginPanel {
public:
    CCRegisterDialog();
    void menuMobilCallback();  // a phone number in place of the name
    void menuOtherCallback(int platform);

private:
    void registered(bool succeeded, int32_t code);
};
