#pragma once
#include <map>

#include "net/messages/activities.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_ActivityDay g_activitycrossServerShopAuction;
extern Protocol::Packet_S2C_ActivityDay g_activityEveryDayRechargeInfo;
extern Protocol::Packet_S2C_ActivityDay g_activityRedEnvelope;
extern Protocol::Packet_S2C_ActivityDay s_cityShapeActivity;
extern Protocol::Packet_S2C_ActivityDay s_investment;
extern Protocol::Packet_S2C_ActivityDay s_onlineRewardActivity;
extern Protocol::Packet_S2C_ActivityDay s_silverInvestment;
inline uint8_t activityClose = 0;
extern Protocol::Packet_S2C_ActivityDay camActivity;
extern Protocol::Packet_S2C_ActivityDay g_activityMonthCard;
extern Protocol::Packet_S2C_ActivityDay s_activityCountriesJudegeBattleInfo;
extern Protocol::Packet_S2C_ActivityDay s_activityDiscountShop;
extern Protocol::Packet_S2C_ActivityDay s_crossServerCorpsOpenStu;
extern Protocol::Packet_S2C_ActivityDay skillBookCamActivity;
inline uint8_t g_everyDayRechargeState = 0;
inline uint8_t g_newSevenSpinWinState = 0;
inline uint8_t g_newSevenSpinWinState1 = 0;
inline uint8_t g_sevenSpinWinState = 0;
inline uint8_t g_signInActivityState = 0;
inline uint8_t s_bOnlineRewardStatus = 0;
inline uint8_t s_everyStepState = 0;
inline uint8_t s_newEveryStepState = 0;
inline uint8_t s_RiderState = 0;
inline uint8_t spinWinState = 0;
extern Protocol::Packet_S2C_ActivityDay pariteBusiness;
inline uint8_t s_demoteStateExt = 0;
inline uint8_t g_HardArmyDoubleReward = 0;
inline uint8_t g_tavernActivityState = 0;
extern Protocol::Packet_S2C_ActivityDay activityadvancement;
extern Protocol::Packet_S2C_ActivityDay activitybubugaosheng;
extern Protocol::Packet_S2C_ActivityDay activityloadreward;
extern Protocol::Packet_S2C_ActivityDay activityshilianta;
extern Protocol::Packet_S2C_ActivityDay activityUpLevel;
extern Protocol::Packet_S2C_ActivityDay g_activityContunityPay;
extern Protocol::Packet_S2C_ActivityDay g_activityCost;
extern Protocol::Packet_S2C_ActivityDay g_activityCostExt;
extern Protocol::Packet_S2C_ActivityDay g_activityCostThenGive;
extern Protocol::Packet_S2C_ActivityDay g_activityCrop;
extern Protocol::Packet_S2C_ActivityDay g_activityExchange;
extern Protocol::Packet_S2C_ActivityDay g_activityMasterUpLvl;
extern Protocol::Packet_S2C_ActivityDay g_activitySmelting;
extern Protocol::Packet_S2C_ActivityDay g_activityVipLevel;
extern Protocol::Packet_S2C_ActivityDay rewardByOne;
extern Protocol::Packet_S2C_ActivityDay s_activityDiscount;
extern Protocol::Packet_S2C_ActivityDay s_activityMoreDayLoginRewardDay;
extern Protocol::Packet_S2C_ActivityDay s_activityOtherBroadCast;
extern Protocol::Packet_S2C_ActivityDay s_demote;
extern Protocol::Packet_S2C_ActivityDay s_demoteExt;
extern Protocol::Packet_S2C_ActivityDay s_epiphqny;
inline uint8_t advancement = 0;
inline uint8_t bubugaosheng = 0;
inline uint8_t g_activityContunityStatus = 0;
inline uint8_t g_activityExchangeFlag = 0;
inline uint8_t g_costactivity = 0;
inline uint8_t g_costactivityExt = 0;
inline uint8_t g_costActivityThenGive = 0;
inline uint8_t g_cropActivityFlag = 0;
inline std::map<int32_t, std::string> g_map_activity;
inline uint8_t g_masterUpLvl = 0;
inline uint8_t g_smeltingActivity = 0;
inline uint8_t g_vipLevelRecharge = 0;
inline uint8_t loadreward = 0;
inline uint8_t pay_activityStateByOne = 0;
inline std::map<int32_t, std::pair<bool, int32_t>> s_activityIdAndDiscount;
inline uint8_t s_demoteState = 0;
inline uint8_t s_epiphqnyState = 0;
inline bool s_isDiscountActivity = false;
inline uint8_t shilianta = 0;
inline uint8_t upLevel = 0;
extern Protocol::Packet_S2C_ActivityDay s_everyStep;
extern Protocol::Packet_S2C_ActivityDay s_newEveryStep;
inline uint8_t g_NewLoginActivityState = 0;
inline uint8_t s_investmentState = 0;
inline uint8_t s_silverInvestmentState = 0;
extern Protocol::Packet_S2C_ActivityDay g_activityNewSevenSpinWin;
extern Protocol::Packet_S2C_ActivityDay g_activitySevenSpinWin;
extern Protocol::Packet_S2C_ActivityDay g_activitySpinWin;
inline uint8_t g_sevenSpinWinExchangeState = 0;
inline uint8_t s_cityShapeActivityState = 0;

}  // namespace GlobelValue
