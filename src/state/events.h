#pragma once
#include <map>
#include <span>

#include "net/messages/activities.h"

namespace GlobelValue {

// Says which variables belong to an event, and what the game requests when the server announces it.
struct Event {
    enum Trait : uint8_t {
        InHub = 1,  // while the event is open, the menu of events lists it
        AsksDetails = 2,
        AsksWheel = 4,
        IfOpen = 8,        // request the details or the wheel only while the event is open
        KeepsOpenDay = 16  // when the event ends, `day` keeps its last value
    };
    uint8_t type = 0;  // an Activity::Type
    Protocol::Packet_S2C_ActivityDay* day = nullptr;
    uint8_t* isOpen = nullptr;
    uint8_t traits = 0;
    Protocol::Packet_S2C_ActivityInfo* details = nullptr;  // null if the event has no variable of its own for them
    // The low byte of `steps->value` is the number of steps that the player has reached, or for `LoginDays` the number
    // of his login days. Each higher bit belongs to one step, and is set if he has claimed its reward. `DailyRecharge`
    // stores the state of its reward here instead.
    Protocol::Packet_S2C_ActivityStatusInfo* steps = nullptr;
};
std::span<const Event> allEvents();
const Event& eventOf(int type);  // returns an empty event if there is none with this number

inline Protocol::Packet_S2C_ActivityDay g_activitycrossServerShopAuction;
inline Protocol::Packet_S2C_ActivityDay g_activityEveryDayRechargeInfo;
inline Protocol::Packet_S2C_ActivityDay g_activityRedEnvelope;
inline Protocol::Packet_S2C_ActivityDay s_cityShapeActivity;
inline Protocol::Packet_S2C_ActivityDay s_investment;
inline Protocol::Packet_S2C_ActivityDay s_onlineRewardActivity;
inline Protocol::Packet_S2C_ActivityDay s_silverInvestment;
inline Protocol::Packet_S2C_ActivityDay camActivity;
inline Protocol::Packet_S2C_ActivityDay g_activityMonthCard;
inline Protocol::Packet_S2C_ActivityDay s_activityCountriesJudegeBattleInfo;
inline Protocol::Packet_S2C_ActivityDay s_activityDiscountShop;
inline Protocol::Packet_S2C_ActivityDay s_crossServerCorpsOpenStu;
inline Protocol::Packet_S2C_ActivityDay skillBookCamActivity;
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
inline Protocol::Packet_S2C_ActivityDay pariteBusiness;
inline uint8_t s_demoteStateExt = 0;
inline uint8_t g_HardArmyDoubleReward = 0;
inline uint8_t g_tavernActivityState = 0;
inline Protocol::Packet_S2C_ActivityDay activityadvancement;
inline Protocol::Packet_S2C_ActivityDay activitybubugaosheng;
inline Protocol::Packet_S2C_ActivityDay activityloadreward;
inline Protocol::Packet_S2C_ActivityDay activityshilianta;
inline Protocol::Packet_S2C_ActivityDay activityUpLevel;
inline Protocol::Packet_S2C_ActivityDay g_activityContunityPay;
inline Protocol::Packet_S2C_ActivityDay g_activityCost;
inline Protocol::Packet_S2C_ActivityDay g_activityCostExt;
inline Protocol::Packet_S2C_ActivityDay g_activityCostThenGive;
inline Protocol::Packet_S2C_ActivityDay g_activityCrop;
inline Protocol::Packet_S2C_ActivityDay g_activityExchange;
inline Protocol::Packet_S2C_ActivityDay g_activityMasterUpLvl;
inline Protocol::Packet_S2C_ActivityDay g_activitySmelting;
inline Protocol::Packet_S2C_ActivityDay g_activityVipLevel;
inline Protocol::Packet_S2C_ActivityDay rewardByOne;
inline Protocol::Packet_S2C_ActivityDay s_activityDiscount;
inline Protocol::Packet_S2C_ActivityDay s_activityMoreDayLoginRewardDay;
inline Protocol::Packet_S2C_ActivityDay s_activityOtherBroadCast;
inline Protocol::Packet_S2C_ActivityDay s_demote;
inline Protocol::Packet_S2C_ActivityDay s_demoteExt;
inline Protocol::Packet_S2C_ActivityDay s_epiphqny;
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
inline uint8_t s_isDiscountActivity = 0;
inline uint8_t shilianta = 0;
inline uint8_t upLevel = 0;
inline Protocol::Packet_S2C_ActivityDay s_everyStep;
inline Protocol::Packet_S2C_ActivityDay s_newEveryStep;
inline uint8_t g_NewLoginActivityState = 0;
inline uint8_t s_investmentState = 0;
inline uint8_t s_silverInvestmentState = 0;
inline Protocol::Packet_S2C_ActivityDay g_activityNewSevenSpinWin;
inline Protocol::Packet_S2C_ActivityDay g_activitySevenSpinWin;
inline Protocol::Packet_S2C_ActivityDay g_activitySpinWin;
inline uint8_t g_sevenSpinWinExchangeState = 0;
inline uint8_t s_cityShapeActivityState = 0;

}  // namespace GlobelValue
