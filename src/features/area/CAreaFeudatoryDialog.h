// Lists the vassals of the city's owner. A touch beside the names closes the list.
#pragma once
#include "ui/Dialog.h"

class CAreaFeudatoryDialog : public Dialog {
public:
    CAreaFeudatoryDialog();
    bool ccTouchBegan(CCTouch*) override;
};
