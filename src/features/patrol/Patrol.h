// Functions that the dialogs of the patrol share.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace Patrol {
enum Position { Area, Location, Person, Positions };

CCXMLData drawn(int position);  // the table's entry for the area, place or person that was drawn
// The targets that the player can choose for the automatic patrol. The first one accepts anything.
const std::vector<std::string>& choices(int position);

// The price of a paid patrol rises by a step each time, up to a cap.
struct Prices {
    int64_t next, step, cap;

    int64_t affordable(int64_t gold) const;
    int64_t total(int64_t patrols) const;
};
Prices prices();
bool isForSale();  // true if the player may buy patrols, which needs a VIP level
int64_t left();    // free patrols, plus those that the player can pay for
}  // namespace Patrol
