#pragma once
#include <initializer_list>

#include "net/messages/equipment.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_EquipmentAction eqAct;
inline Protocol::Packet_S2C_LoadRebuildInfo rebuildEqInfo;
inline int32_t epGeneralLeft = 0;
inline int32_t epGeneralRight = 0;
inline uint8_t eqChangeRes = 0;
inline int32_t exchangeResult = 0;
inline int32_t intensifyIndex = 0;
inline bool isExchangeSucess = false;
inline uint8_t RebuildRes = 0;
inline uint8_t drawItemRet = 0;
inline Protocol::Packet_S2C_EtchedHouseStampUpgrade s_etchedHouseStampUpgrade;
inline int32_t s_selectEquipBindType = 1;

// These functions add `gain`, which can be negative, to attributes of the general who wears a piece of equipment.
// `attributes` are positions in `combatAttrs`.
void raiseWearer(uint32_t itemUid, std::initializer_list<size_t> attributes, double gain);
void raiseWearerByMainValue(uint32_t itemUid, double gain);
constexpr size_t FirstExtra = 6;  // the positions 6 to 8 in `combatAttrs` are changed by recasting and by stones

}  // namespace GlobelValue
