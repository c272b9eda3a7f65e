// Logs in again, for example after a lost connection.
#pragma once
#include "engine/CCLayer.h"

class CCGameChanglePlayerSence : public CCScene {
public:
    CCGameChanglePlayerSence();
    static void enter();  // replaces all scenes, including those below the running one
};

class CCGameChangePlayer : public CCLayer {
public:
    CCGameChangePlayer();

private:
    void relogin(float);
    void selbarrelogin(float);
    void loadingStep(float);
};
