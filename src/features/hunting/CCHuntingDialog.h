// The hunting ground outside the city.
#pragma once
#include "engine/CCLayer.h"

class CCHuntingDialog : public CCLayer {
public:
    CCHuntingDialog();
};
