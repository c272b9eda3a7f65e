// Where a new account creates its character.
#pragma once
#include "engine/CCLayer.h"

class CCreateCharacterScene : public CCScene {
public:
    static CCScene* node();
};
