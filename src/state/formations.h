#pragma once
#include <map>

#include "net/messages/formations.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"
#include "net/messages/medals.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_MedalCombine medalCombine;
inline Protocol::Packet_S2C_MedalIntensify medalIntensify;
inline uint8_t medalPos[20] = {};
inline std::vector<uint32_t> techIdList;
inline Protocol::Packet_S2C_BuyMedal s_buyMedal;
inline std::vector<Protocol::MedalInfo> medalList;
inline std::map<int16_t, Protocol::MedalInfo*> medalMap;  // points into medalList
inline int32_t s_totalMedalNum = 0;
inline uint8_t isloadTech = 0;
inline std::map<uint32_t, Protocol::TechnologyInfo> techMap;
inline int32_t formationOpType = 0;
inline std::map<uint32_t, Protocol::Formation_Info*> formations;  // points into allFormationInfo
// Id of the medal in each slot; 0 if the slot is empty.
inline uint32_t newMedalPos[7] = {};
inline bool s_isAthleticsNeedSave = false;
inline Protocol::Packet_S2C_TechnologyIntersify techLvlUp;

bool medalComp(const Protocol::MedalInfo& a, const Protocol::MedalInfo& b);

}  // namespace GlobelValue
