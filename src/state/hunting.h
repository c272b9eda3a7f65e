#pragma once
#include "net/messages/hunting.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_HuntingCountInfo huntingCountInfo;
inline Protocol::Packet_S2C_HuntingExp huntingExp;
inline Protocol::Packet_S2C_HuntingFinish huntingFinished;
inline int32_t huntingJL = 0;
inline int32_t huntingMoney = 0;
inline int32_t huntingZG = 0;
inline std::vector<uint32_t> animalIds;
inline uint32_t huntinghunterid = 0;

}  // namespace GlobelValue
