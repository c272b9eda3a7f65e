// Lists all vassals of the lord whose city the player is looking at. A touch beside the names closes the list.
#pragma once
#include "ui/Dialog.h"

class CAreaFeudatoryDialog : public Dialog {
public:
    CAreaFeudatoryDialog();
    bool ccTouchBegan(CCTouch*) override;
};
