// What a levy brings and what happens on the way.
#pragma once
#include <cstdint>
#include <vector>

#include "net/messages/city_life.h"

namespace Levy {
int64_t income();  // silver, by what the city is like now

// The player and his assistant answer events, each through a request of this message. Once the server has accepted the
// answer the event is over.
std::vector<uint32_t> openEvents();  // without those whose answers are under way
Protocol::Packet_C2S_EventSelect answer(uint32_t eventId, int option);
bool isEventAccepted();  // the last answer
void endEvent(uint32_t eventId);
}  // namespace Levy
