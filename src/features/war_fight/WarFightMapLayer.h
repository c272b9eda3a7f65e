// The map of the war for the world.
#pragma once
#include <cstdint>

class WarFightMapLayer {
public:
    static inline int32_t s_needOpenCity = 0;  // the map opens it when it is seen again
};
