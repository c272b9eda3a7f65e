#pragma once
#include <initializer_list>

#include "net/messages/equipment.h"

namespace GlobelValue {

// Reply when the player strengthens a piece of equipment or lowers its level: 0 in `result` if accepted.
inline Protocol::Packet_S2C_EquipmentAction eqAct;
// The player can recast a piece of equipment to change its attributes. This is the piece, with the new attributes that
// he can accept.
inline Protocol::Packet_S2C_LoadRebuildInfo rebuildEqInfo;
// Two generals exchange their equipment: id of the first one, or 0 if the server has already replied.
inline int32_t epGeneralLeft = 0;
// Two generals exchange their equipment: id of the second one, or 0 if the server has already replied.
inline int32_t epGeneralRight = 0;
// Reply when a general puts on or takes off equipment: 0 put on, 1 not put on, 2 taken off, 3 not taken off, 4 another
// error.
inline uint8_t eqChangeRes = 0;
inline int32_t exchangeResult = 0;  // reply when two generals exchange their equipment: 0 if accepted
inline int32_t intensifyIndex = 0;  // position of the item that is selected in `CCIntensifyDialog`
// True if two generals have exchanged all their equipment. False if some pieces have stayed where they were.
inline bool isExchangeSucess = false;
inline uint8_t RebuildRes = 0;   // 1 if the player's last attempt to recast a piece of equipment was successful
inline uint8_t drawItemRet = 0;  // 1 if the player's last attempt to move an item into his storage was successful
inline Protocol::Packet_S2C_EtchedHouseStampUpgrade s_etchedHouseStampUpgrade;  // never read
// The kind of lock that the player has chosen for an item: 1 simple, 2 advanced.
inline int32_t s_selectEquipBindType = 1;

// These functions add `gain`, which can be negative, to attributes of the general who wears a piece of equipment.
// `attributes` are positions in `combatAttrs`.
void raiseWearer(uint32_t itemUid, std::initializer_list<size_t> attributes, double gain);
void raiseWearerByMainValue(uint32_t itemUid, double gain);
constexpr size_t FirstExtra = 6;  // the positions 6 to 8 in `combatAttrs` are changed by recasting and by stones

}  // namespace GlobelValue
