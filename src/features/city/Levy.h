// What a levy brings and what happens on the way.
#pragma once
#include <cstdint>

namespace Levy {
double income();         // silver, by what the city is like now
bool isEventAccepted();  // the player's last choice at an event
}  // namespace Levy
