// What the older login and the registration beside it have in common.
#pragma once
#include "ui/FormDialog.h"
#include "web/UserHttp.h"

class AccountForm : public FormDialog {
protected:
    struct Pictures {
        const char *title, *action, *other;
    };
    // The button of the action lies in the middle, that of the other form below it.
    AccountForm(const Pictures& pictures, Callback<CCObject*> act, Callback<CCObject*> goToOther);
    MyText* addField(const char* caption, float down, MyText::Kind kind = MyText::Line);

    // Takes what the player has typed, without blanks. False where no account is called like this, which it tells.
    bool takeAccount();
    void remember() const;  // on this device, for the next login
    void bindLogin(const std::string& serverId, const std::string& loginName, UserHttp::Then then) const;

    UserHttp m_http;
    std::string m_name, m_secret;
    MyText *m_account, *m_password;
};
