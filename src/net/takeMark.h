// Clears the message's mark. Returns true if it was set.
#pragma once
#include <utility>

#include "app/GlobelValue.h"

inline bool takeMark(uint32_t id) { return std::exchange(G::s2c_msg[id], false); }
