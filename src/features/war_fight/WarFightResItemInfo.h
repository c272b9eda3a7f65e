// One resource point of a city.
#pragma once
#include <cstdint>

class WarFightResItemInfo {
public:
    static void open(uint32_t cityId, uint32_t pointId);  // at z 50
    static void closeItemInfoDialog();
};
