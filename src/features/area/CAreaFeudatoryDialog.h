// Lists the vassals of the player who owns the city in `CAreaDialog`. A touch beside the names closes the list.
#pragma once
#include "ui/Dialog.h"

class CAreaFeudatoryDialog : public Dialog {
public:
    CAreaFeudatoryDialog();
    bool ccTouchBegan(CCTouch*) override;
};
