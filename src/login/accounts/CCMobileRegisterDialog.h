// A new account whose name is the player's phone number. A short message brings him a code, which is good for a minute.
#pragma once
#include "login/road/LoginPanel.h"

class CCMobileRegisterDialog : public LoginPanel {
public:
    CCMobileRegisterDialog();
    // Seconds until another code can be asked for. The dialog that binds a phone number counts with it.

private:
    void menuMobilCallback();
    void waitGetBindPhoneCaptcha(float);
    void menuCallback();

    TextFieldTTFDefaultTest* m_code;
    bool m_isCodeSent = false;
};
