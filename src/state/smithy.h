#pragma once
#include "net/messages/smithy.h"

namespace GlobelValue {

inline uint8_t RebuildResetRes = 0;  // never read
// The piece of equipment that the player has last improved with a stone, and this stone.
inline Protocol::Packet_S2C_RebuildEqAttStone s_rebuildEqAttStone;
// The player's stones for improving equipment: how many he has of each type.
inline Protocol::Packet_S2C_BuyBussinessMan s_attStone;
// Reply when the player takes a piece of equipment out of the smithy: 1 if accepted.
inline uint8_t RebuildGetOutRes = 0;
inline uint8_t RebuildPutInRes = 0;  // reply when the player puts a piece of equipment into the smithy: 1 if accepted
// True if the player has locked the first extra attribute of the equipment in the smithy: recasting doesn't change it.
inline bool s_isLockAttri1 = false;
// True if the player has locked the second extra attribute of the equipment in the smithy: recasting doesn't change it.
inline bool s_isLockAttri2 = false;
// True if the player has locked the third extra attribute of the equipment in the smithy: recasting doesn't change it.
inline bool s_isLockAttri3 = false;
// Number of attributes that the player had locked when he last recast a piece of equipment.
inline int32_t s_lockAttriCount = 0;
inline int32_t clientOrangeNum = 0;  // number of orange jades, a currency, that the player has
inline int32_t clientPurpleNum = 0;  // number of purple jades, a currency, that the player has
// Reply when the player chooses another way of recasting equipment: 1 if accepted.
inline uint8_t RebuildTypeChooseRes = 0;

}  // namespace GlobelValue
