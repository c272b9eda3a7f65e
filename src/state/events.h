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
Protocol::Packet_S2C_ActivityInfo& detailsOf(int type);

// Name and end time of the event `ShopAuction`.
inline Protocol::Packet_S2C_ActivityDay g_activitycrossServerShopAuction;
// Name and end time of the event `DailyRecharge`.
inline Protocol::Packet_S2C_ActivityDay g_activityEveryDayRechargeInfo;
inline Protocol::Packet_S2C_ActivityDay g_activityRedEnvelope;   // name and end time of the event `RedEnvelopes`
inline Protocol::Packet_S2C_ActivityDay s_cityShapeActivity;     // name and end time of the event `CityShapes`
inline Protocol::Packet_S2C_ActivityDay s_investment;            // name and end time of the event `Investment`
inline Protocol::Packet_S2C_ActivityDay s_onlineRewardActivity;  // name and end time of the event `OnlineRewards`
inline Protocol::Packet_S2C_ActivityDay s_silverInvestment;      // name and end time of the event `SilverInvestment`
// Event `Campaign`: its end time, and the id of its campaign in `status`.
inline Protocol::Packet_S2C_ActivityDay camActivity;
inline Protocol::Packet_S2C_ActivityDay g_activityMonthCard;  // name and end time of the event `MonthCards`
// Name and end time of the event `CountryBattle`.
inline Protocol::Packet_S2C_ActivityDay s_activityCountriesJudegeBattleInfo;
inline Protocol::Packet_S2C_ActivityDay s_activityDiscountShop;  // name and end time of the event `DiscountShop`
// Event `TeamBattle`: its end time. The event is open if `status` is positive.
inline Protocol::Packet_S2C_ActivityDay s_crossServerCorpsOpenStu;
// Event `SkillBooks`: its end time, and the id of its campaign in `status`.
inline Protocol::Packet_S2C_ActivityDay skillBookCamActivity;
inline uint8_t g_everyDayRechargeState = 0;  // 1 while the event `DailyRecharge` is open
inline uint8_t g_newSevenSpinWinState = 0;   // 1 while the event `NewSevenDayWheel` is open
inline uint8_t g_newSevenSpinWinState1 = 0;  // 1 while the event `SpecialBattle` is open
inline uint8_t g_sevenSpinWinState = 0;      // 1 while the event `SevenDayWheel` is open
inline uint8_t g_signInActivityState = 0;    // 1 while the event `SignIn` is open
inline uint8_t s_bOnlineRewardStatus = 0;    // 1 while the event `OnlineRewards` is open
inline uint8_t s_everyStepState = 0;         // 1 while the event `EveryStep` is open
inline uint8_t s_newEveryStepState = 0;      // 1 while the event `NewEveryStep` is open
inline uint8_t s_RiderState = 0;             // 1 while the event `Rider`, a slot machine, is open
inline uint8_t spinWinState = 0;             // 1 while the event `LuckyBox` or the event `LuckyWheel` is open
inline Protocol::Packet_S2C_ActivityDay pariteBusiness;  // name and end time of the event `PirateTrader`
inline uint8_t s_demoteStateExt = 0;  // 1 while the event `Rebuild` is open, in which the player can reset generals
inline uint8_t g_HardArmyDoubleReward = 0;                    // 1 while the event `DoubleSpoils` is open
inline uint8_t g_tavernActivityState = 0;                     // 1 while the event `TavernFeast` is open
inline Protocol::Packet_S2C_ActivityDay activityadvancement;  // name and end time of the event `Prestige`
// Event `CityRanking`, which rewards players with high city levels: its end time. `status` is the number of the reward
// that the player can claim, or 0 for none.
inline Protocol::Packet_S2C_ActivityDay activitybubugaosheng;
inline Protocol::Packet_S2C_ActivityDay activityloadreward;  // name and end time of the event `LoginDays`
// Event `TowerRanking`, which rewards players who have climbed high in the tower: its end time. `status` is the number
// of the reward that the player can claim, or 0 for none.
inline Protocol::Packet_S2C_ActivityDay activityshilianta;
inline Protocol::Packet_S2C_ActivityDay activityUpLevel;  // name and end time of the event `CityLevel`
// Event `ContinuousRecharge`: when it ends, on how many days the player has recharged enough, and which rewards he has
// claimed.
inline Protocol::Packet_S2C_ActivityDay g_activityContunityPay;
inline Protocol::Packet_S2C_ActivityDay g_activityCost;          // name and end time of the event `Spending`
inline Protocol::Packet_S2C_ActivityDay g_activityCostExt;       // name and end time of the event `GreatSpending`
inline Protocol::Packet_S2C_ActivityDay g_activityCostThenGive;  // name and end time of the event `SpendingWithGift`
inline Protocol::Packet_S2C_ActivityDay g_activityCrop;          // name and end time of the event `Legion`
inline Protocol::Packet_S2C_ActivityDay g_activityExchange;      // name and end time of the event `Exchange`
inline Protocol::Packet_S2C_ActivityDay g_activityMasterUpLvl;   // name and end time of the event `MasterLevel`
inline Protocol::Packet_S2C_ActivityDay g_activitySmelting;      // name and end time of the event `Smelting`
inline Protocol::Packet_S2C_ActivityDay g_activityVipLevel;      // name and end time of the event `VipLevel`
// Name and end time of the event `SingleRecharge` or `SecondSingleRecharge`, whichever is open. `type` tells which one.
inline Protocol::Packet_S2C_ActivityDay rewardByOne;
inline Protocol::Packet_S2C_ActivityDay s_activityDiscount;  // name and end time of the event `Discounts`
// Name and end time of the event `MoreLogin`.
inline Protocol::Packet_S2C_ActivityDay s_activityMoreDayLoginRewardDay;
inline Protocol::Packet_S2C_ActivityDay s_activityOtherBroadCast;  // name and end time of the event `Announced`
inline Protocol::Packet_S2C_ActivityDay s_demote;                  // name and end time of the event `Demotion`
// Name and end time of the event `Rebuild`, in which the player can reset generals. Not to be confused with the event
// `Demotion`.
inline Protocol::Packet_S2C_ActivityDay s_demoteExt;
inline Protocol::Packet_S2C_ActivityDay s_epiphqny;  // name and end time of the event `Epiphany`
inline uint8_t advancement = 0;                      // 1 while the event `Prestige` is open
inline uint8_t bubugaosheng = 0;                     // 1 while the event `CityRanking` is open
inline uint8_t g_activityContunityStatus = 0;        // 1 while the event `OrdersSpent` is open
inline uint8_t g_activityExchangeFlag = 0;           // 1 while the event `Exchange` is open
inline uint8_t g_costactivity = 0;                   // 1 while the event `Spending` is open
inline uint8_t g_costactivityExt = 0;                // 1 while the event `GreatSpending` is open
inline uint8_t g_costActivityThenGive = 0;           // 1 while the event `SpendingWithGift` is open
inline uint8_t g_cropActivityFlag = 0;               // 1 while the event `Legion` is open
// Names of the events that the menu of events lists, by event type.
inline std::map<int32_t, std::string> g_map_activity;
inline uint8_t g_masterUpLvl = 0;       // 1 while the event `MasterLevel` is open
inline uint8_t g_smeltingActivity = 0;  // 1 while the event `Smelting` is open
inline uint8_t g_vipLevelRecharge = 0;  // 1 while the event `VipLevel` is open
inline uint8_t loadreward = 0;          // 1 while the event `LoginDays` is open
// 1 while the event `SingleRecharge` or the event `SecondSingleRecharge` is open.
inline uint8_t pay_activityStateByOne = 0;
// Event `Discounts`: reduced prices in percent of the normal ones, by `Discount`. The bool is true for every entry.
inline std::map<int32_t, std::pair<bool, int32_t>> s_activityIdAndDiscount;
inline uint8_t s_demoteState = 0;         // 1 while the event `Demotion` is open
inline uint8_t s_epiphqnyState = 0;       // 1 while the event `Epiphany` is open
inline uint8_t s_isDiscountActivity = 0;  // 1 while the event `Discounts` is open
inline uint8_t shilianta = 0;             // 1 while the event `TowerRanking` is open
inline uint8_t upLevel = 0;               // 1 while the event `CityLevel` is open
// Event `EveryStep`: its end time. `status` has one bit for each reward that the player has won.
inline Protocol::Packet_S2C_ActivityDay s_everyStep;
// Event `NewEveryStep`: its end time. `status` has one bit for each reward that the player has won.
inline Protocol::Packet_S2C_ActivityDay s_newEveryStep;
inline uint8_t g_NewLoginActivityState = 0;  // 1 while the player can claim the gift of the event `NewLogin`
inline uint8_t s_investmentState = 0;        // 1 while the event `Investment` is open
inline uint8_t s_silverInvestmentState = 0;  // 1 while the event `SilverInvestment` is open
// Name and end time of the event `NewSevenDayWheel`.
inline Protocol::Packet_S2C_ActivityDay g_activityNewSevenSpinWin;
inline Protocol::Packet_S2C_ActivityDay g_activitySevenSpinWin;   // name and end time of the event `SevenDayWheel`
inline Protocol::Packet_S2C_ActivityDay g_activitySpecialBattle;  // name and end time of the event `SpecialBattle`
// Name and end time of the event `LuckyBox` or `LuckyWheel`, whichever is open. `type` tells which one.
inline Protocol::Packet_S2C_ActivityDay g_activitySpinWin;
inline uint8_t g_sevenSpinWinExchangeState = 0;  // 1 while the event `PointsShop` is open
inline uint8_t s_cityShapeActivityState = 0;     // 1 while the event `CityShapes` is open

}  // namespace GlobelValue
