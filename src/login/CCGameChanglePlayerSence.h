// Connects anew and loads the player, after the account or the role has changed.
#pragma once
#include "engine/CCLayer.h"

class CCGameChanglePlayerSence : public CCScene {
public:
    CCGameChanglePlayerSence();
};
