// The lanes between the ports, where trading ships sail.
#pragma once
#include "engine/CCLayer.h"

class CCSeaTradeSence : public CCScene {
public:
    // In place of the running scene. The server has been asked for the ships.
    static void enter();
};
