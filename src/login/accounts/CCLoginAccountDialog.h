// The login form, which asks for the name and the password of an account.
#pragma once
#include "login/road/LoginPanel.h"

class CCLoginAccountDialog : public LoginPanel {
public:
    CCLoginAccountDialog();

    // Logins of other editions, in CCLoginAccountDialogEditions.cpp.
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
