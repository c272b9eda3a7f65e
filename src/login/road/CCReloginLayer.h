// Breaks off the current connection, and logs in again. Uses the server and the login name in `MyThread`, where the
// older account dialogs store them. `CCGameChangePlayer` uses those in `GameUserData` instead.
#pragma once
#include "engine/CCLayer.h"

class CCReloginLayer : public CCLayer {
public:
    CCReloginLayer();

protected:
    virtual void relogin();  // called when the old connection has ended

private:
    void begin(float);
    void loadingStep(float);
};
