#pragma once
#include "net/messages/daily_missions.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossInstancePlayerInfo s_crossInstancePlayerInfo;

}  // namespace GlobelValue
