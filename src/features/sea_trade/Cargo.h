// The cargo of a ship before its voyage. A number identifies the goods: their index in `forSale`, or 100 plus their
// type if they come from the workshop.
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

    explicit Cargo(int level);  // `level` is that of the trading house
    // `increase` and `load` return the key of an error text, or null.
    const char* increase(int goods);
    const char* load(int goods, int units);
    void unload(size_t hold, int units);
    int mostToLoad(int goods) const;
    uint32_t idOf(int goods) const;  // the id that the server uses

    const std::vector<CCXMLData> forSale;
    Product products[4];
    std::vector<Hold> holds;

private:
    int64_t affordable(int goods) const;

    const int m_level;
};
