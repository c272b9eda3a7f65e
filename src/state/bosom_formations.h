#pragma once
#include <map>

#include "net/messages/bosom_formations.h"

namespace GlobelValue {

// Pairs of a general and the confidant who supports him.
inline Protocol::Packet_S2C_BosomFriendBindGeneral s_bosomFriendBindGeneral;
// Number of additional pairs of a general and a confidant that the player has bought.
inline Protocol::Packet_S2C_BosomFriendBindGeneralNum s_bosomFriendBindGeneralNum;
inline uint8_t isloadBosomFormationInfo = 0;  // 1 after the formations of the player's confidants have arrived
inline Protocol::Packet_S2C_LoadAllBosomFriendBattle s_allBosomFriendBattle;  // unused
// Formations of the player's confidants, by id.
inline std::map<int32_t, Protocol::BosomFriendBattleInfo> s_allBosomFriendBattleMap;
inline Protocol::Packet_S2C_BosomFriendBattle s_bosomFriendBattle;  // unused

}  // namespace GlobelValue
