// Lists all vassals of the lord whose city the player is looking at. A tap beside the list closes it.
#pragma once
#include "ui/Dialog.h"

class CAreaFeudatoryDialog : public Dialog {
public:
    CAreaFeudatoryDialog();
    bool ccTouchBegan(CCTouch*) override;
};
