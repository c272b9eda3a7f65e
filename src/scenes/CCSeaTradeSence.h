// The sea lanes of a port, where trading ships sail.
#pragma once
#include "engine/CCLayer.h"

class CCSeaTradeSence : public CCScene {
public:
    static constexpr int MapTag = 10;  // the newbie guide finds the map by this tag

    // Replaces the running scene. Ask the server for the ships before you call it.
    static void enter();
};
