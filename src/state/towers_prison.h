#pragma once
#include "net/messages/campaign.h"
#include "net/messages/towers_prison.h"

namespace GlobelValue {

inline int64_t createKnightId = 0;  // prison tower, where teams fight a boss: id of the team that was dissolved last
inline int32_t knightTowerTeamCount = 0;  // never read
// Prison tower, where teams fight a boss: the last attack by a member of the player's team, and the damage of all
// attacks so far.
inline Protocol::Packet_S2C_KnightTowerPlayerAttack knightAttackInfo;
// Prison tower, where teams fight a boss: the boss that the player has chosen, and how often he has fought there today.
inline Protocol::Packet_S2C_KnightTowerTeamNum KnightTowerNumInfo;
// Prison tower, where teams fight a boss: state of the fight when the player enters it: the damage so far, and the time
// that is left.
inline Protocol::Packet_S2C_KnightTowerReconnect knightTowerReconnectInfo;
// Prison tower: the server uses one message for two things: to list all members of the player's team, and to report the
// member who sets out for the boss. True if the next such message is the list.
inline bool isFirstInConnectKnightTower = false;
inline bool isKnightInReport = false;  // unused
// Prison tower, where teams fight a boss: members of the player's team who aren't on their way to the boss.
inline std::vector<Protocol::KnightMoveInfo> knightCurPrisonVec;
// Prison tower: content of the last message about the player's team: all members when the fight begins, later only the
// member who has just set out for the boss.
inline std::vector<Protocol::KnightMoveInfo> knightMoveVec;
// Members of the player's team for the prison tower; empty if he has none.
inline std::vector<Protocol::NpcMutiBattlePlayerInfo> knightTeamPlayerVec;
// Teams that the player can join to fight the boss that he has chosen in the prison tower.
inline std::vector<Protocol::NpcMutiBattleTeamInfo> knightTowerTeamVec;
// Prison tower, where teams fight a boss: damage that the last attack has done to the boss.
inline int32_t laskBossBlood = 0;
inline int64_t myCreateKnightId = 0;  // id of the player's team for the prison tower, or of his last one
inline bool s_isInKnight = false;     // true while the screen shows the fight against the boss of the prison tower
// Result of the last fight against a boss of the prison tower, and the player's reward.
inline Protocol::Packet_S2C_KnightTowerResult knightTowerRes;

}  // namespace GlobelValue
