// Asks how often the slot machine "rider" should run automatically, and shows the price.
#pragma once
#include "ui/Dialog.h"

class CRiderBuyTimes : public Dialog {
public:
    explicit CRiderBuyTimes(Callback<int> start);
};
