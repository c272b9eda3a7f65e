#pragma once
#include <map>

#include "app/GameConfig.h"
#include "net/messages/harem.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_BosomFriendDearWith bosomFriendDearWith;
inline Protocol::Packet_S2C_BosomFriendFamousInfo bosomFriendFamousInfo;
inline Protocol::Packet_S2C_BosomFriendMarry bosomFriendMarry;
inline Protocol::Packet_S2C_BosomFriendMarryPromise bosomFriendMarryPromise;
inline Protocol::Packet_S2C_BosomFriendNpcInfo bosomFriendNpcInfo;
inline Protocol::Packet_S2C_BosomFriendNpcReward bosomFriendNpcReward;
inline Protocol::Packet_S2C_BosomFriendTalk bosomFriendTalk;
inline Protocol::Packet_S2C_GeneralSchoolChildHead generalSchoolChildHead;
inline int32_t beatyFather = 0;
inline int32_t beatyFather2 = 0;
inline int32_t bosomWomanId = 0;
inline std::map<std::string, int32_t> g_idAndExp;
inline std::map<std::string, int32_t> g_idAndLel;
inline int32_t isFirstLoginBeaty = 0;
inline int32_t isPregnancy = 0;
inline int32_t oneKeyFindStatus = 0;
inline int32_t oneKeyFindTimes = 0;
inline std::vector<int32_t> oneKeyIds;
inline std::vector<int32_t> oneKeyNeedtoTalkids;
inline ConfidantNode s_confidantConfig;
inline uint8_t s_happyLevelUp = 0;
inline std::map<int32_t, int32_t> s_NpcIdAndHappyLv;

}  // namespace GlobelValue
