#pragma once
#include <map>

#include "net/messages/activities.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_RedPacketsInfo s_redPacketsInfo;
extern Protocol::Packet_S2C_RedPacketsRewardInfo s_redPacketsRewardInfo;
extern Protocol::Packet_S2C_ActivityStatusInfo g_activityOrderConsumeStatusInfo;
extern Protocol::Packet_S2C_OnlineRewardIndex loginReward;
extern Protocol::Packet_S2C_OnlineRewardOK s_onlineRewardOK;
inline uint8_t activityIsOpen = 0;
extern Protocol::Packet_S2C_ActivityStatusInfo activityAdvancementStatusInfo;
extern Protocol::Packet_S2C_ActivityStatusInfo activityLoadRewardStatusInfo;
extern Protocol::Packet_S2C_ActivityStatusInfo activityUpLevelStatusInfo;
extern Protocol::Packet_S2C_ActivityStatusInfo g_activityEveryDayRechargeStatusInfo;
extern Protocol::Packet_S2C_ActivityStatusInfo g_activityMasterUpLvlInfo;
extern Protocol::Packet_S2C_ActivityDay g_activityOrderConsume;
extern Protocol::Packet_S2C_ActivityStatusInfo g_activityVipLevelStatusInfo;
inline std::map<int32_t, std::vector<std::string>> activityLable;
inline std::map<int32_t, std::vector<std::map<std::string, int32_t>>> g_cropsRewardInfo;
inline std::vector<int32_t> g_cropsRewardInfoQueue;
inline uint8_t pay_activityState = 0;
extern Protocol::Packet_S2C_LoadPlayerActivityInfo ActInfo;
extern Protocol::Packet_S2C_FestivalActivityState festivalActivityState;
extern Protocol::Packet_S2C_ActivityDay s_firstPay;
extern Protocol::Packet_S2C_ActivityDay s_supperFirstPay;
extern Protocol::Packet_S2C_OnlineRewardIndex offlineReward;
extern Protocol::Packet_S2C_OnlineRewardIndex onceReward;
extern Protocol::Packet_S2C_OnlineRewardIndex onlineReward;
inline bool activityIsCanGet = true;
inline bool isShowActivityInfo = true;
inline bool s_isRequestReward = true;
extern std::map<uint32_t, Protocol::Packet_S2C_RedPointTip> s_redpointtips;

}  // namespace GlobelValue
