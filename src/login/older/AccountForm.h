// The base class of the older login and registration forms.
#pragma once
#include "ui/FormDialog.h"
#include "web/UserHttp.h"

class AccountForm : public FormDialog {
protected:
    struct Pictures {
        const char *title, *action, *other;
    };
    // The main button calls `act`, which logs in or registers. Another button calls `goToOther`, which opens the
    // registration form instead of the login form, or the other way round.
    AccountForm(const Pictures& pictures, Callback<CCObject*> act, Callback<CCObject*> goToOther);
    MyText* addField(const char* caption, float down, MyText::Kind kind = MyText::Line);

    // Copies the typed account to `m_name` and `m_secret`, without blanks. If the name or the password isn't valid,
    // returns false and tells the player why.
    bool takeAccount();
    void remember() const;  // stores the account on the device
    void bindLogin(const std::string& serverId, const std::string& loginName, UserHttp::Then then) const;

    UserHttp m_http;
    std::string m_name, m_secret;
    MyText *m_account, *m_password;
};
