#pragma once
#include <map>

#include "net/messages/bosom_formations.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_BosomFriendBindGeneral s_bosomFriendBindGeneral;
extern Protocol::Packet_S2C_BosomFriendBindGeneralNum s_bosomFriendBindGeneralNum;
inline uint8_t isloadBosomFormationInfo = 0;
extern Protocol::Packet_S2C_LoadAllBosomFriendBattle s_allBosomFriendBattle;
extern std::map<int32_t, Protocol::BosomFriendBattleInfo> s_allBosomFriendBattleMap;
extern Protocol::Packet_S2C_BosomFriendBattle s_bosomFriendBattle;

}  // namespace GlobelValue
