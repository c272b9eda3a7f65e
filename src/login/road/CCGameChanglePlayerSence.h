// Logs in again on the same server, after the connection was lost or the account or the role has changed.
#pragma once
#include "engine/CCLayer.h"

class CCGameChanglePlayerSence : public CCScene {
public:
    CCGameChanglePlayerSence();
    static void enter();  // in place of all scenes
};

class CCGameChangePlayer : public CCLayer {
public:
    CCGameChangePlayer();

private:
    void relogin(float);
    void selbarrelogin(float);
    void loadingStep(float);
};
