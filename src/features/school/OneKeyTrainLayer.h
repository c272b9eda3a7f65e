// Asks the player how many lessons a child should take automatically.
#pragma once
#include "ui/Dialog.h"

class OneKeyTrainLayer : public Dialog {
public:
    OneKeyTrainLayer(int limit, Callback<int> start);
};
