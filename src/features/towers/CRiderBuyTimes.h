// Asks how often the rider is to be shaken automatically, and tells what that costs.
#pragma once
#include "ui/Dialog.h"

class CRiderBuyTimes : public Dialog {
public:
    explicit CRiderBuyTimes(Callback<int> start);
};
