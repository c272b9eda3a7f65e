// Logs in again with the server and the login name in `MyThread`, where the older account dialogs store them.
#pragma once
#include "engine/CCLayer.h"

class CCReloginLayer : public CCLayer {
public:
    CCReloginLayer();

protected:
    virtual void relogin();

private:
    void begin(float);
    void loadingStep(float);
};
