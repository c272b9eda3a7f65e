// One floor of the trials tower. Pushed over the running scene; it pops itself.
#pragma once
#include "engine/CCLayer.h"

class CTowerScene : public CCScene {
public:
    explicit CTowerScene(unsigned floor);
};
