#pragma once
#include <map>

#include "net/messages/activities.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_RedPacketsInfo s_redPacketsInfo;
inline Protocol::Packet_S2C_RedPacketsRewardInfo s_redPacketsRewardInfo;
inline Protocol::Packet_S2C_OnlineRewardIndex loginReward;
inline Protocol::Packet_S2C_OnlineRewardOK s_onlineRewardOK;
inline uint8_t activityIsOpen = 0;
inline Protocol::Packet_S2C_ActivityStatusInfo activityAdvancementStatusInfo;
inline Protocol::Packet_S2C_ActivityStatusInfo activityLoadRewardStatusInfo;
inline Protocol::Packet_S2C_ActivityStatusInfo activityUpLevelStatusInfo;
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityEveryDayRechargeStatusInfo;
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityMasterUpLvlInfo;
inline Protocol::Packet_S2C_ActivityDay g_activityOrderConsume;
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityVipLevelStatusInfo;
inline std::map<int32_t, std::vector<std::string>> activityLable;
inline std::map<int32_t, std::vector<std::map<std::string, int32_t>>> g_cropsRewardInfo;
inline std::vector<int32_t> g_cropsRewardInfoQueue;
inline uint8_t pay_activityState = 0;
inline Protocol::Packet_S2C_LoadPlayerActivityInfo ActInfo;
inline Protocol::Packet_S2C_FestivalActivityState festivalActivityState;
inline Protocol::Packet_S2C_ActivityDay s_firstPay;
inline Protocol::Packet_S2C_ActivityDay s_supperFirstPay;
inline Protocol::Packet_S2C_OnlineRewardIndex offlineReward;
inline Protocol::Packet_S2C_OnlineRewardIndex onceReward;
inline Protocol::Packet_S2C_OnlineRewardIndex onlineReward;
inline bool activityIsCanGet = true;
inline bool isShowActivityInfo = true;
inline bool s_isRequestReward = true;
inline std::map<uint32_t, Protocol::Packet_S2C_RedPointTip> s_redpointtips;

}  // namespace GlobelValue
