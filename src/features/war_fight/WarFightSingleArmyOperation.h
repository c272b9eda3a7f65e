// Buys levels for one army.
#pragma once
#include "engine/Callback.h"
#include "net/messages/world_war.h"

class WarFightSingleArmyOperation {
public:
    static void open(const Protocol::WorldCityArmyInfo& army, int kind, Callback<> bought);
};
