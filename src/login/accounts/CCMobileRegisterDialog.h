// Registers an account whose name is the player's phone number. He must enter a code from a text message within a
// minute after he has requested it.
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
