// What lies in the holds before a voyage. Goods are known by their place in the list of those for sale, or by 100 plus
// their type in the workshop.
#pragma once
#include <vector>

#include "config/CCXMLData.h"

class Cargo {
public:
    static constexpr int Holds = 4, UnitsPerHold = 10, Workshop = 100;
    static constexpr const char* workshopNames[] = {"seatrade.tea", "seatrade.pottery", "seatrade.salt",
                                                    "seatrade.silk"};
    struct Hold {
        int goods, units;
    };
    struct Product {
        int stock = 0, price = 0;
    };

    explicit Cargo(int level);  // of the trading house
    // Both answer the key of a refusal, or null.
    const char* increase(int goods);
    const char* load(int goods, int units);
    void unload(size_t hold, int units);
    int mostToLoad(int goods) const;
    uint32_t idOf(int goods) const;  // for the server

    const std::vector<CCXMLData> forSale;
    Product products[4];
    std::vector<Hold> holds;

private:
    int64_t affordable(int goods) const;

    const int m_level;
};
