// Registers an account whose name is the player's phone number. The player requests a text message with a code, and has
// a minute to enter the code.
#pragma once
#include "login/road/LoginPanel.h"

class CCMobileRegisterDialog : public LoginPanel {
public:
    CCMobileRegisterDialog();

private:
    void menuMobilCallback();
    void waitGetBindPhoneCaptcha(float);
    void menuCallback();

    TextFieldTTFDefaultTest* m_code;
    bool m_isCodeSent = false;
};
