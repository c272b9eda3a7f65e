#pragma once
#include <map>

#include "net/messages/bosom_formations.h"

namespace GlobelValue {

// Confidants are women who fight beside the player's generals. This list says which confidant supports which general.
inline Protocol::Packet_S2C_BosomFriendBindGeneral s_bosomFriendBindGeneral;
// Only some generals can have the support of a confidant. This is how often the player has paid to raise their number.
inline Protocol::Packet_S2C_BosomFriendBindGeneralNum s_bosomFriendBindGeneralNum;
inline uint8_t isloadBosomFormationInfo = 0;  // 1 after the server has sent the formations of the player's confidants
inline Protocol::Packet_S2C_LoadAllBosomFriendBattle s_allBosomFriendBattle;  // never read
// Formations of the player's confidants, by formation id.
inline std::map<int32_t, Protocol::BosomFriendBattleInfo> s_allBosomFriendBattleMap;
inline Protocol::Packet_S2C_BosomFriendBattle s_bosomFriendBattle;  // never read

}  // namespace GlobelValue
