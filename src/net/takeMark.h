// Whether a message has arrived since it was last asked for: it is news only once.
#pragma once
#include <utility>

#include "app/GlobelValue.h"

inline bool takeMark(uint32_t id) { return std::exchange(G::s2c_msg[id], false); }
