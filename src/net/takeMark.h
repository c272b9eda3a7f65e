// Returns true if the message has arrived since its mark was last cleared. Clears the mark.
#pragma once
#include <utility>

#include "app/GlobelValue.h"

inline bool takeMark(uint32_t id) { return std::exchange(G::s2c_msg[id], false); }
