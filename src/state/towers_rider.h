// The slot machine that the game calls the rider.
#pragma once
#include "net/messages/towers_rider.h"

namespace GlobelValue {

// Automatic play of the slot machine
inline int32_t s_autoRiderTimes = 0;
inline bool s_isAutoRider = false;
inline uint8_t s_showOpenRiderReward = 0;
inline bool s_isInRiderDialog = false;

inline Protocol::Packet_S2C_ActivityShake activeShakeReward;
inline Protocol::Packet_S2C_LoadActivityShakeInfo activityShakeInfo;

}  // namespace GlobelValue
