// Asks how many lessons a child is to take by itself.
#pragma once
#include "ui/Dialog.h"

class OneKeyTrainLayer : public Dialog {
public:
    OneKeyTrainLayer(int limit, Callback<int> start);
};
