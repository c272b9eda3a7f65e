#pragma once
#include <map>

#include "net/messages/horses.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_HorseBuyTrainNum s_horseBuyTrainNum;  // unused
inline Protocol::Packet_S2C_HorseSingleInfo s_horseSingleInfo;    // unused
inline Protocol::Packet_S2C_HorseUnLock s_horseUnLock;            // unused
inline Protocol::Packet_S2C_HorseInspire s_horseInspire;          // the horse that inspires the others, and until when
// The new horse that the player gets when one reaches the next level.
inline Protocol::Packet_S2C_HorseLevelUp s_horseLevelUp;
inline Protocol::Packet_S2C_HorseTrain s_horseTrain;  // reply when the player begins or ends the training of a horse
inline Protocol::Packet_S2C_HorseTrainRush s_horseTrainRush;  // reply to an extra training for gold
inline int32_t s_horseId = 0;                                 // the horse that the stable shows
inline int32_t s_horseSumAttrs[6] = {};                       // total attribute bonuses of all horses
inline std::map<int32_t, int32_t> s_horseSumEffect;           // total bonuses of all horses, by effect type
inline Protocol::Packet_S2C_HorseInfo s_horseInfo;            // the player's horses, and his extra training today

}  // namespace GlobelValue
