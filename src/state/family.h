#pragma once
#include <map>

#include "net/messages/family.h"
#include "net/messages/school.h"

namespace GlobelValue {

// Level and happiness of the beauty whose data was requested last.
inline Protocol::Packet_S2C_BosomFriendPersonalInfo bosomFriendPersonalInfo;
inline Protocol::Packet_S2C_BosomFriendSysInfo bosomFriendSysInfo;  // the player's wife, and the number of his children
inline int32_t isHasNewChild = 0;  // 1 if a child was born and the player hasn't been told yet
// Level and happiness of beauties, by id.
inline std::map<int32_t, Protocol::Packet_S2C_BosomFriendPersonalInfo> s_idBosomFriendPersonalInfo;
// 1 if a beauty's level has arrived, and the list of found beauties (`TalkFindLayer`) doesn't show it yet.
inline uint8_t s_refreshFriendPersonalInfo = 0;
inline Protocol::Packet_S2C_GeneralSchoolChildren generalSchoolChildren;    // the player's children
inline Protocol::Packet_S2C_GeneralSchoolChildInfo generalSchollChildInfo;  // the child that was requested last
// The player's confidants, and his searches for beauties and talks with them today.
inline Protocol::Packet_S2C_BosomFriendInfo bosomFriendInfo;

}  // namespace GlobelValue
