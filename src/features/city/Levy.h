// The income and the events of a levy.
#pragma once
#include <cstdint>
#include <vector>

#include "net/messages/city_life.h"

namespace Levy {
int64_t income();  // how much silver one levy brings now

std::vector<uint32_t> openEvents();  // without events whose answer the server hasn't confirmed yet
Protocol::Packet_C2S_EventSelect answer(uint32_t eventId, int option);  // send this message to answer the event
bool isEventAccepted();  // true if the server has accepted the last answer
void endEvent(uint32_t eventId);
}  // namespace Levy
