// The automatic play of the rider, a slot machine.
#pragma once
#include <cstdint>

namespace GlobelValue {

inline int32_t s_autoRiderTimes = 0;
inline bool s_isAutoRider = false;
inline uint8_t s_showOpenRiderReward = 0;
inline bool s_isInRiderDialog = false;

}  // namespace GlobelValue
