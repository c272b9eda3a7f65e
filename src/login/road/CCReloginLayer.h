// Connects and logs in with the account that the older account dialogs have set, and goes on to where the game runs.
#pragma once
#include "engine/CCLayer.h"

class CCReloginLayer : public CCLayer {
public:
    CCReloginLayer();

private:
    void relogin(float);
    void loadingStep(float);
};
