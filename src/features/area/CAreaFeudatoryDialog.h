// All vassals of the lord whose city the player looks at. It closes with a touch beside it.
#pragma once
#include "ui/Dialog.h"

class CAreaFeudatoryDialog : public Dialog {
public:
    CAreaFeudatoryDialog();
    bool ccTouchBegan(CCTouch*) override;
};
