#pragma once
#include "net/messages/smithy.h"

namespace GlobelValue {

inline uint8_t RebuildResetRes = 0;  // unused
// The piece of equipment that the player has just improved with a stone.
inline Protocol::Packet_S2C_RebuildEqAttStone s_rebuildEqAttStone;
// Number of the player's stones for equipment, by type of stone.
inline Protocol::Packet_S2C_BuyBussinessMan s_attStone;
inline uint8_t RebuildGetOutRes = 0;  // 1 if the player could take a piece of equipment out of the smithy
inline uint8_t RebuildPutInRes = 0;   // 1 if the player could put a piece of equipment into the smithy
// True if recasting must not change the first extra attribute of a piece of equipment.
inline bool s_isLockAttri1 = false;
// True if recasting must not change the second extra attribute of a piece of equipment.
inline bool s_isLockAttri2 = false;
// True if recasting must not change the third extra attribute of a piece of equipment.
inline bool s_isLockAttri3 = false;
inline int32_t s_lockAttriCount = 0;  // number of attributes that were locked during the last recasting
inline int32_t clientOrangeNum = 0;   // number of orange jades that the player has
inline int32_t clientPurpleNum = 0;   // number of purple jades that the player has
// 1 if the server has accepted the kind of recasting that the player has chosen.
inline uint8_t RebuildTypeChooseRes = 0;

}  // namespace GlobelValue
