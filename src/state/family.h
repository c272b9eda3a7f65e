#pragma once
#include <map>

#include "net/messages/family.h"
#include "net/messages/school.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_BosomFriendPersonalInfo bosomFriendPersonalInfo;
inline Protocol::Packet_S2C_BosomFriendSysInfo bosomFriendSysInfo;
inline int32_t isHasNewChild = 0;
inline std::map<int32_t, Protocol::Packet_S2C_BosomFriendPersonalInfo> s_idBosomFriendPersonalInfo;
inline uint8_t s_refreshFriendPersonalInfo = 0;
inline Protocol::Packet_S2C_GeneralSchoolChildren generalSchoolChildren;
inline Protocol::Packet_S2C_GeneralSchoolChildInfo generalSchollChildInfo;
inline Protocol::Packet_S2C_BosomFriendInfo bosomFriendInfo;

}  // namespace GlobelValue
