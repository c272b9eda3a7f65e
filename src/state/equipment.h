#pragma once
#include "net/messages/equipment.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_EquipmentAction eqAct;
extern Protocol::Packet_S2C_LoadRebuildInfo rebuildEqInfo;
inline int32_t epGeneralLeft = 0;
inline int32_t epGeneralRight = 0;
inline uint8_t eqChangeRes = 0;
inline int32_t exchangeResult = 0;
inline int32_t intensifyIndex = 0;
inline bool isExchangeSucess = false;
inline uint8_t RebuildRes = 0;
inline uint8_t drawItemRet = 0;
extern Protocol::Packet_S2C_EtchedHouseStampUpgrade s_etchedHouseStampUpgrade;
inline int32_t s_selectEquipBindType = 1;

}  // namespace GlobelValue
