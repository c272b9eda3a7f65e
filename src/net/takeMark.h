// The mark of a message, `G::s2c_msg[id]`, shows that the message has arrived. Clears the mark, and returns true if it
// was set.
#pragma once
#include <utility>

#include "state/GlobelValue.h"

inline bool takeMark(uint32_t id) { return std::exchange(G::s2c_msg[id], false); }
