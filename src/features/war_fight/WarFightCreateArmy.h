// Makes armies, or reserves, of the player's generals.
#pragma once
#include <cstdint>

#include "engine/Callback.h"

class WarFightCreateArmy {
public:
    static void open(uint32_t cityId, bool isReserve, Callback<> created);  // at z 50, under the single tab "60"
};
