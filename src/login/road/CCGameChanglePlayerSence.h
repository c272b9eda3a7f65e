// Logs in again, for example after a lost connection.
#pragma once
#include "login/road/CCReloginLayer.h"

class CCGameChanglePlayerSence : public CCScene {
public:
    explicit CCGameChanglePlayerSence(bool withAccount = false);
    // Replaces all scenes, including those below the running one. With `withAccount`, the player's account must log in
    // first, because he has just changed it in the channel.
    static void enter(bool withAccount = false);
};

class CCGameChangePlayer : public CCReloginLayer {
public:
    explicit CCGameChangePlayer(bool withAccount) : m_withAccount(withAccount) {}

private:
    void relogin() override;
    void selbarrelogin(float);

    bool m_withAccount;
};
