// Registers an account with a name and a password.
#pragma once
#include "login/road/LoginPanel.h"

class CCRegisterDialog : public LoginPanel {
public:
    CCRegisterDialog();
    void menuMobilCallback();  // opens the registration by phone number
    void menuOtherCallback(int platform);

private:
    void registered(bool succeeded, int32_t code);
};
