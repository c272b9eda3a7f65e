// Shows the start pictures, until the entry scene follows.
#pragma once
#include "engine/CCLayer.h"

class CCGameLanch : public CCLayer {
public:
    CCGameLanch();

private:
    void changeBackMap1();
    void changeBackMap2(float);
    void loginsdk(float);
    void check_loginsdk(float);
    void offerLogin(float);
    void changeSence(float);
};
