// The income and the events of a levy.
#pragma once
#include <cstdint>
#include <vector>

#include "net/messages/city_life.h"

namespace Levy {
int64_t income();  // how much silver one levy brings now

std::vector<uint32_t> openEvents();  // the events that still need an answer from the player
// Returns the message that answers the event, and marks the event as answered. So send the message at once.
Protocol::Packet_C2S_EventSelect answer(uint32_t eventId, int option);
bool isEventAccepted();  // true if the server's latest reply accepts the player's answer to an event
void endEvent(uint32_t eventId);
}  // namespace Levy
