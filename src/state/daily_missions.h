#pragma once
#include "net/messages/daily_missions.h"

namespace GlobelValue {

// The player's team in the ancient battle, and how many stages it has cleared.
inline Protocol::Packet_S2C_CrossInstancePlayerInfo s_crossInstancePlayerInfo;

}  // namespace GlobelValue
