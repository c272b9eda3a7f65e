// The login form. It asks for the name and the password of an account. One of its buttons opens the registration.
#pragma once
#include "login/road/LoginPanel.h"

class CCLoginAccountDialog : public LoginPanel {
public:
    CCLoginAccountDialog();

    // Logins of other editions, in CCLoginAccountDialogEditions.cpp. They ask the Java application who has logged in.
    void waitAutoClickDorlim(float);
    void menuFacebookCallback();
    void menuJapanMultiCallback();
    void taiwanScheduel(float);
    void waitFaceBookloginRes(float);
    void waitJapanMultiloginRes(float);

private:
    void waitLoginRes(bool succeeded, int32_t code);
    void otherLoginEnded() override;
    void takePlatformAccount(const std::string& name);
};
