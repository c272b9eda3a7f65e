// The entry scene's layer: the version check and the way to the login.
#pragma once
#include "engine/CCLayer.h"

class CCGameEnter : public CCLayer {
public:
    CCGameEnter();
};
