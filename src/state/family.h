#pragma once
#include <map>

#include "net/messages/family.h"
#include "net/messages/school.h"

namespace GlobelValue {

// Level and happiness of one beauty: the one whose data the game has requested last.
inline Protocol::Packet_S2C_BosomFriendPersonalInfo bosomFriendPersonalInfo;
inline Protocol::Packet_S2C_BosomFriendSysInfo bosomFriendSysInfo;  // the player's wife, and the number of his children
inline int32_t isHasNewChild = 0;  // 1 if the player has a new child, and the game hasn't told him yet
// Level and happiness of beauties, by id.
inline std::map<int32_t, Protocol::Packet_S2C_BosomFriendPersonalInfo> s_idBosomFriendPersonalInfo;
// 1 if the server has sent a beauty's level, and the list of beauties (`TalkFindLayer`) doesn't show it yet.
inline uint8_t s_refreshFriendPersonalInfo = 0;
inline Protocol::Packet_S2C_GeneralSchoolChildren generalSchoolChildren;  // the player's children
// One of the player's children: the one whose data the game has requested last.
inline Protocol::Packet_S2C_GeneralSchoolChildInfo generalSchollChildInfo;
// The player's confidants, the beauties whom he has found, and how often he has talked with them today.
inline Protocol::Packet_S2C_BosomFriendInfo bosomFriendInfo;

}  // namespace GlobelValue
