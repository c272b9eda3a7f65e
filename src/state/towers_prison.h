#pragma once
#include "net/messages/campaign.h"
#include "net/messages/towers_prison.h"

namespace GlobelValue {

inline int64_t createKnightId = 0;
inline int32_t knightTowerTeamCount = 0;
inline Protocol::Packet_S2C_KnightTowerPlayerAttack knightAttackInfo;
inline Protocol::Packet_S2C_KnightTowerTeamNum KnightTowerNumInfo;
inline Protocol::Packet_S2C_KnightTowerReconnect knightTowerReconnectInfo;
inline bool isFirstInConnectKnightTower = false;
inline bool isKnightInReport = false;
inline std::vector<Protocol::KnightMoveInfo> knightCurPrisonVec;
inline std::vector<Protocol::KnightMoveInfo> knightMoveVec;
inline std::vector<Protocol::NpcMutiBattlePlayerInfo> knightTeamPlayerVec;
inline std::vector<Protocol::NpcMutiBattleTeamInfo> knightTowerTeamVec;
inline int32_t laskBossBlood = 0;
inline int64_t myCreateKnightId = 0;
inline bool s_isInKnight = false;
inline Protocol::Packet_S2C_KnightTowerResult knightTowerRes;

bool KnightTeamComp(const Protocol::NpcMutiBattleTeamInfo& a, const Protocol::NpcMutiBattleTeamInfo& b);

}  // namespace GlobelValue
