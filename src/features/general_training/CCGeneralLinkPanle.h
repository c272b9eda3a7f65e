// The generals with whom one is sworn, and what it gives him.
#pragma once
#include "engine/CCLayer.h"

class CCGeneralLinkPanle : public CCLayer {
public:
    static CCGeneralLinkPanle* create(int generalId);  // on the running scene
};
