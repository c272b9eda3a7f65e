// Asks how many automatic shakes of the rider the player wants, and shows their price.
#pragma once
#include "ui/Dialog.h"

class CRiderBuyTimes : public Dialog {
public:
    explicit CRiderBuyTimes(Callback<int> start);
};
