// Registers an account whose name is the player's phone number. He gets a text message with a code, which is valid for
// a minute.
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
