// The slot machine that the game calls the rider.
#pragma once
#include "net/messages/towers_rider.h"

namespace GlobelValue {

inline int32_t s_autoRiderTimes = 0;       // number of automatic games on the slot machine that are left
inline bool s_isAutoRider = false;         // true while the slot machine plays automatically
inline uint8_t s_showOpenRiderReward = 0;  // unused
inline bool s_isInRiderDialog = false;     // true while the slot machine is on the screen

inline Protocol::Packet_S2C_ActivityShake activeShakeReward;  // prizes of the player's last game on the slot machine
// The prices of the slot machine, and how many games the player has played today.
inline Protocol::Packet_S2C_LoadActivityShakeInfo activityShakeInfo;

}  // namespace GlobelValue
