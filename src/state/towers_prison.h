#pragma once
#include "net/messages/campaign.h"
#include "net/messages/towers_prison.h"

namespace GlobelValue {

inline int64_t createKnightId = 0;                                     // the team that was dissolved last
inline int32_t knightTowerTeamCount = 0;                               // unused
inline Protocol::Packet_S2C_KnightTowerPlayerAttack knightAttackInfo;  // the last attack on the boss
// The chosen boss of the prison, and the player's fights against him today.
inline Protocol::Packet_S2C_KnightTowerTeamNum KnightTowerNumInfo;
// State of the fight when the player enters it: damage so far, and the time that is left.
inline Protocol::Packet_S2C_KnightTowerReconnect knightTowerReconnectInfo;
inline bool isFirstInConnectKnightTower = false;  // true until the list of players in the fight has arrived
inline bool isKnightInReport = false;             // unused
// Members of the team who aren't on their way to the boss.
inline std::vector<Protocol::KnightMoveInfo> knightCurPrisonVec;
// All members of the team when the fight begins. Later only the member who has just set out for the boss.
inline std::vector<Protocol::KnightMoveInfo> knightMoveVec;
// Members of the player's team; empty if he has none.
inline std::vector<Protocol::NpcMutiBattlePlayerInfo> knightTeamPlayerVec;
// Teams that the player can join to fight the boss.
inline std::vector<Protocol::NpcMutiBattleTeamInfo> knightTowerTeamVec;
inline int32_t laskBossBlood = 0;     // damage of the last attack on the boss
inline int64_t myCreateKnightId = 0;  // id of the player's team
inline bool s_isInKnight = false;     // true while the screen shows the fight against the boss
// Result of the fight against the boss, and the player's reward.
inline Protocol::Packet_S2C_KnightTowerResult knightTowerRes;

bool KnightTeamComp(const Protocol::NpcMutiBattleTeamInfo& a, const Protocol::NpcMutiBattleTeamInfo& b);

}  // namespace GlobelValue
