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

// End time and status of the event `ShopAuction`.
inline Protocol::Packet_S2C_ActivityDay g_activitycrossServerShopAuction;
// End time and status of the event `DailyRecharge`.
inline Protocol::Packet_S2C_ActivityDay g_activityEveryDayRechargeInfo;
inline Protocol::Packet_S2C_ActivityDay g_activityRedEnvelope;   // end time and status of the event `RedEnvelopes`
inline Protocol::Packet_S2C_ActivityDay s_cityShapeActivity;     // end time and status of the event `CityShapes`
inline Protocol::Packet_S2C_ActivityDay s_investment;            // end time and status of the event `Investment`
inline Protocol::Packet_S2C_ActivityDay s_onlineRewardActivity;  // end time and status of the event `OnlineRewards`
inline Protocol::Packet_S2C_ActivityDay s_silverInvestment;      // end time and status of the event `SilverInvestment`
inline Protocol::Packet_S2C_ActivityDay camActivity;             // the event `Campaign`; `status` is the campaign's id
inline Protocol::Packet_S2C_ActivityDay g_activityMonthCard;     // end time and status of the event `MonthCards`
// End time and status of the event `CountryBattle`.
inline Protocol::Packet_S2C_ActivityDay s_activityCountriesJudegeBattleInfo;
inline Protocol::Packet_S2C_ActivityDay s_activityDiscountShop;     // end time and status of the event `DiscountShop`
inline Protocol::Packet_S2C_ActivityDay s_crossServerCorpsOpenStu;  // end time and status of the event `TeamBattle`
inline Protocol::Packet_S2C_ActivityDay skillBookCamActivity;  // the event `SkillBooks`; `status` is its campaign's id
inline uint8_t g_everyDayRechargeState = 0;                    // 1 while the event `DailyRecharge` is open
inline uint8_t g_newSevenSpinWinState = 0;                     // 1 while the event `NewSevenDayWheel` is open
inline uint8_t g_newSevenSpinWinState1 = 0;                    // 1 while the event `SpecialBattle` is open
inline uint8_t g_sevenSpinWinState = 0;                        // 1 while the event `SevenDayWheel` is open
inline uint8_t g_signInActivityState = 0;                      // 1 while the event `SignIn` is open
inline uint8_t s_bOnlineRewardStatus = 0;                      // 1 while the event `OnlineRewards` is open
inline uint8_t s_everyStepState = 0;                           // 1 while the event `EveryStep` is open
inline uint8_t s_newEveryStepState = 0;                        // 1 while the event `NewEveryStep` is open
inline uint8_t s_RiderState = 0;                               // 1 while the event `Rider`, a slot machine, is open
inline uint8_t spinWinState = 0;                               // 1 while the event `LuckyBox` or `LuckyWheel` is open
inline Protocol::Packet_S2C_ActivityDay pariteBusiness;        // end time and status of the event `PirateTrader`
inline uint8_t s_demoteStateExt = 0;                           // 1 while the event `Rebuild` is open
inline uint8_t g_HardArmyDoubleReward = 0;                     // 1 while the event `DoubleSpoils` is open
inline uint8_t g_tavernActivityState = 0;                      // 1 while the event `TavernFeast` is open
inline Protocol::Packet_S2C_ActivityDay activityadvancement;   // end time and status of the event `Prestige`
inline Protocol::Packet_S2C_ActivityDay activitybubugaosheng;  // end time and status of the event `CityRanking`
inline Protocol::Packet_S2C_ActivityDay activityloadreward;    // end time and status of the event `LoginDays`
inline Protocol::Packet_S2C_ActivityDay activityshilianta;     // end time and status of the event `TowerRanking`
inline Protocol::Packet_S2C_ActivityDay activityUpLevel;       // end time and status of the event `CityLevel`
// Event `ContinuousRecharge`: when it ends, on how many days the player has recharged enough, and the rewards that
// he has claimed.
inline Protocol::Packet_S2C_ActivityDay g_activityContunityPay;
inline Protocol::Packet_S2C_ActivityDay g_activityCost;          // end time and status of the event `Spending`
inline Protocol::Packet_S2C_ActivityDay g_activityCostExt;       // end time and status of the event `GreatSpending`
inline Protocol::Packet_S2C_ActivityDay g_activityCostThenGive;  // end time and status of the event `SpendingWithGift`
inline Protocol::Packet_S2C_ActivityDay g_activityCrop;          // end time and status of the event `Legion`
inline Protocol::Packet_S2C_ActivityDay g_activityExchange;      // end time and status of the event `Exchange`
inline Protocol::Packet_S2C_ActivityDay g_activityMasterUpLvl;   // end time and status of the event `MasterLevel`
inline Protocol::Packet_S2C_ActivityDay g_activitySmelting;      // end time and status of the event `Smelting`
inline Protocol::Packet_S2C_ActivityDay g_activityVipLevel;      // end time and status of the event `VipLevel`
// End time and status of the event `SingleRecharge` or `SecondSingleRecharge`.
inline Protocol::Packet_S2C_ActivityDay rewardByOne;
inline Protocol::Packet_S2C_ActivityDay s_activityDiscount;  // end time and status of the event `Discounts`
// End time and status of the event `MoreLogin`.
inline Protocol::Packet_S2C_ActivityDay s_activityMoreDayLoginRewardDay;
inline Protocol::Packet_S2C_ActivityDay s_activityOtherBroadCast;  // end time and status of the event `Announced`
inline Protocol::Packet_S2C_ActivityDay s_demote;                  // end time and status of the event `Demotion`
inline Protocol::Packet_S2C_ActivityDay s_demoteExt;               // end time and status of the event `Rebuild`
inline Protocol::Packet_S2C_ActivityDay s_epiphqny;                // end time and status of the event `Epiphany`
inline uint8_t advancement = 0;                                    // 1 while the event `Prestige` is open
inline uint8_t bubugaosheng = 0;                                   // 1 while the event `CityRanking` is open
inline uint8_t g_activityContunityStatus = 0;                      // 1 while the event `OrdersSpent` is open
inline uint8_t g_activityExchangeFlag = 0;                         // 1 while the event `Exchange` is open
inline uint8_t g_costactivity = 0;                                 // 1 while the event `Spending` is open
inline uint8_t g_costactivityExt = 0;                              // 1 while the event `GreatSpending` is open
inline uint8_t g_costActivityThenGive = 0;                         // 1 while the event `SpendingWithGift` is open
inline uint8_t g_cropActivityFlag = 0;                             // 1 while the event `Legion` is open
inline std::map<int32_t, std::string> g_map_activity;  // names of the entries in the events' menu, by event type
inline uint8_t g_masterUpLvl = 0;                      // 1 while the event `MasterLevel` is open
inline uint8_t g_smeltingActivity = 0;                 // 1 while the event `Smelting` is open
inline uint8_t g_vipLevelRecharge = 0;                 // 1 while the event `VipLevel` is open
inline uint8_t loadreward = 0;                         // 1 while the event `LoginDays` is open
inline uint8_t pay_activityStateByOne = 0;  // 1 while the event `SingleRecharge` or `SecondSingleRecharge` is open
// Event `Discounts`: prices in percent of the normal ones, by `Discount`. The bool is true for every entry.
inline std::map<int32_t, std::pair<bool, int32_t>> s_activityIdAndDiscount;
inline uint8_t s_demoteState = 0;         // 1 while the event `Demotion` is open
inline uint8_t s_epiphqnyState = 0;       // 1 while the event `Epiphany` is open
inline uint8_t s_isDiscountActivity = 0;  // 1 while the event `Discounts` is open
inline uint8_t shilianta = 0;             // 1 while the event `TowerRanking` is open
inline uint8_t upLevel = 0;               // 1 while the event `CityLevel` is open
// End time of the event `EveryStep`. `status` has one bit for each reward that the player has won.
inline Protocol::Packet_S2C_ActivityDay s_everyStep;
// End time of the event `NewEveryStep`. `status` has one bit for each reward that the player has won.
inline Protocol::Packet_S2C_ActivityDay s_newEveryStep;
inline uint8_t g_NewLoginActivityState = 0;  // 1 while the player can claim the gift of the event `NewLogin`
inline uint8_t s_investmentState = 0;        // 1 while the event `Investment` is open
inline uint8_t s_silverInvestmentState = 0;  // 1 while the event `SilverInvestment` is open
// End time and status of the event `NewSevenDayWheel`.
inline Protocol::Packet_S2C_ActivityDay g_activityNewSevenSpinWin;
inline Protocol::Packet_S2C_ActivityDay g_activitySevenSpinWin;  // end time and status of the event `SevenDayWheel`
// End time and status of the event `LuckyBox` or `LuckyWheel`.
inline Protocol::Packet_S2C_ActivityDay g_activitySpinWin;
inline uint8_t g_sevenSpinWinExchangeState = 0;  // 1 while the event `PointsShop` is open
inline uint8_t s_cityShapeActivityState = 0;     // 1 while the event `CityShapes` is open

}  // namespace GlobelValue
