// The older registration form.
#pragma once
#include "login/older/AccountForm.h"

class DRegist : public AccountForm {
public:
    // The arguments are for the login form, to which the player can go back.
    DRegist(const std::string& loginName, const std::string& serverId);

private:
    void toRegist();
    void registered(int32_t code, const std::string&);
    void bound(int32_t code, const std::string&);
    void listed(int32_t code, const std::vector<ServerData>& bindings);

    MyText* m_repeated;
    bool m_isBound = false;
};
