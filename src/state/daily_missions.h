#pragma once
#include "net/messages/daily_missions.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_CrossInstancePlayerInfo s_crossInstancePlayerInfo;

}  // namespace GlobelValue
