// The registration beside the older login. The game login of this device belongs to the new account at once.
#pragma once
#include "login/older/AccountForm.h"

class DRegist : public AccountForm {
public:
    // The login is what the player goes back with.
    DRegist(const std::string& loginName, const std::string& serverId);

private:
    void toRegist();
    void registered(int32_t code, const std::string&);
    void bound(int32_t code, const std::string&);
    void listed(int32_t code, const std::vector<ServerData>& bindings);

    MyText* m_repeated;
    bool m_isBound = false;
};
