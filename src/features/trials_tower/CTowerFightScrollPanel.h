// The floors of the trials tower that the player can reach, and its ranking.
#pragma once
#include "engine/CCLayer.h"

class CCTowerFightDialog;

class CTowerFightScrollPanel : public CCLayer {
public:
    CTowerFightScrollPanel(CCPoint at, CCTowerFightDialog* dialog);
};
