// The first scene: the start pictures, and on one channel the login with its service. Then the entry scene takes over.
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
    void changeSence(float);
};
