// Opens the target tasks once one of them is finished, from the button that the overlay has for them. Draws nothing.
#pragma once
#include "engine/CCLayer.h"

class CCMenuItem;

class TargetTaskControl : public CCLayer {
public:
    explicit TargetTaskControl(CCMenuItem* button);
};
