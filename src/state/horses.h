#pragma once
#include <map>

#include "net/messages/horses.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_HorseBuyTrainNum s_horseBuyTrainNum;
inline Protocol::Packet_S2C_HorseSingleInfo s_horseSingleInfo;
inline Protocol::Packet_S2C_HorseUnLock s_horseUnLock;
inline Protocol::Packet_S2C_HorseInspire s_horseInspire;
inline Protocol::Packet_S2C_HorseLevelUp s_horseLevelUp;
inline Protocol::Packet_S2C_HorseTrain s_horseTrain;
inline Protocol::Packet_S2C_HorseTrainRush s_horseTrainRush;
inline int32_t s_horseId = 0;
inline int32_t s_horseSumAttrs[6] = {};
inline std::map<int32_t, int32_t> s_horseSumEffect;
inline Protocol::Packet_S2C_HorseInfo s_horseInfo;

}  // namespace GlobelValue
