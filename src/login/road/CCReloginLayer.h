// Logs in with the server and the login name that the older account dialogs have stored in `MyThread`, and opens the
// city.
#pragma once
#include "engine/CCLayer.h"

class CCReloginLayer : public CCLayer {
public:
    CCReloginLayer();

private:
    void relogin(float);
    void loadingStep(float);
};
