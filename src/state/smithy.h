#pragma once
#include "net/messages/smithy.h"

namespace GlobelValue {

inline uint8_t RebuildResetRes = 0;
inline Protocol::Packet_S2C_RebuildEqAttStone s_rebuildEqAttStone;
inline Protocol::Packet_S2C_BuyBussinessMan s_attStone;
inline uint8_t RebuildGetOutRes = 0;
inline uint8_t RebuildPutInRes = 0;
inline bool s_isLockAttri1 = false;
inline bool s_isLockAttri2 = false;
inline bool s_isLockAttri3 = false;
inline int32_t s_lockAttriCount = 0;
inline int32_t clientOrangeNum = 0;  // how many orange jades the player has
inline int32_t clientPurpleNum = 0;  // how many purple jades the player has
inline uint8_t RebuildTypeChooseRes = 0;

}  // namespace GlobelValue
