// Buys all levels of a kind for all armies.
#pragma once
#include "engine/Callback.h"

class WarFightMaxComfirm {
public:
    static void open(bool isReserve, int kind, Callback<> bought);
};
