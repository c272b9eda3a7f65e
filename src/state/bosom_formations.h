#pragma once
#include <map>

#include "net/messages/bosom_formations.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_BosomFriendBindGeneral s_bosomFriendBindGeneral;
inline Protocol::Packet_S2C_BosomFriendBindGeneralNum s_bosomFriendBindGeneralNum;
inline uint8_t isloadBosomFormationInfo = 0;
inline Protocol::Packet_S2C_LoadAllBosomFriendBattle s_allBosomFriendBattle;
inline std::map<int32_t, Protocol::BosomFriendBattleInfo> s_allBosomFriendBattleMap;
inline Protocol::Packet_S2C_BosomFriendBattle s_bosomFriendBattle;

}  // namespace GlobelValue
