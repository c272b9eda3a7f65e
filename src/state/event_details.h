#pragma once
#include <map>

#include "net/messages/activities.h"

namespace GlobelValue {

// The next three structs hold details of events, which the server sends as JSON.
struct activityMoreLoginRewardBase {
    // For an item, `first` and `second` are its id and level. For other types, `first` is the amount, and `second` is
    // the id of a thing like a material, or 1 if the amount grows with the main building.
    int32_t type{}, first{}, second{};
};

struct activitycrossServerShopAuctionBase {
    int64_t startTime{}, endTime{};
    int32_t cost{};
    std::string reward;
};

struct DiscountShopItem {
    int32_t limitNum{}, count{}, level{}, viplevel{}, price{}, discount{};
    std::string name;
    int32_t bag{};
    std::vector<std::string> reward;
};

inline Protocol::Packet_S2C_ActivityInfo s_activityDiscountShopInfo;  // details of the event `DiscountShop`
inline Protocol::Packet_S2C_ActivityInfo s_activityMonthCardInfo;     // details of the event `MonthCards`
inline std::map<int32_t, int32_t> s_demoteHeroInfo;                   // never read
// Event `RedEnvelopes`: its rounds. The key is the server time at which the round begins. Each round has the type of
// the reward, its total amount, and the number of envelopes.
inline std::map<int32_t, std::vector<int32_t>> s_redPacketsConfigInfo;
// Event `SignIn`: the rewards of each month, with one row for each day. The key is the month, like "202612". A row has
// the reward's type, its value, and the VIP level that doubles it.
inline std::map<std::string, std::vector<std::vector<int32_t>>> g_signInActivityRewardInfo;
inline Protocol::Packet_S2C_ActivityInfo s_activityRedEnvelopeInfo;             // details of the event `RedEnvelopes`
inline Protocol::Packet_S2C_ActivityInfo s_activitycrossServerShopAuctionInfo;  // details of the event `ShopAuction`
// Event `Rebuild`: ids of the generals whom the player can reset to level 1.
inline std::vector<int32_t> s_totalGenerals;
inline Protocol::Packet_S2C_ActivityInfo s_travelActivityInfo;  // details of the event `TavernFeast`
// Details of an event that has no variable of its own for them: the last such event whose details the game has
// requested. `detailsOf` finds the variable of any event.
inline Protocol::Packet_S2C_ActivityInfo activityInfo;
inline Protocol::Packet_S2C_ActivityInfo s_activityContunityPayInfo;        // details of the event `ContinuousRecharge`
inline Protocol::Packet_S2C_ActivityInfo s_activityMasterUpLvlInfo;         // details of the event `MasterLevel`
inline Protocol::Packet_S2C_ActivityInfo s_activityMoreDayLoginRewardInfo;  // details of the event `MoreLogin`
inline Protocol::Packet_S2C_ActivityInfo s_activityOtherBroadCastInfo;      // details of the event `Announced`
inline Protocol::Packet_S2C_ActivityInfo s_demoteInfo;                      // details of the event `Demotion`
// Details of the event `Rebuild`, in which the player can reset generals.
inline Protocol::Packet_S2C_ActivityInfo s_demoteInfoExt;
inline Protocol::Packet_S2C_ActivityInfo s_epiphqnyInfo;  // details of the event `Epiphany`
// Event `MoreLogin`: the rewards for each login day, by the number of the day.
inline std::map<int32_t, std::vector<activityMoreLoginRewardBase>> s_activityMoreDayLoginRewardConfigInfo;
// Event `Rebuild`: how much gold the player must spend before he can reset a general.
inline int32_t s_demoteNeedCostNum = 0;
// Event `Rebuild`: how much gold the player must buy before he can reset a general.
inline int32_t s_demoteNeedPayNum = 0;
inline Protocol::Packet_S2C_ActivityInfo s_everyStepInfo;             // details of the event `EveryStep`
inline Protocol::Packet_S2C_ActivityInfo s_newEveryStepInfo;          // details of the event `NewEveryStep`
inline Protocol::Packet_S2C_ActivityInfo s_onlineRewardActivityInfo;  // details of the event `OnlineRewards`
inline Protocol::Packet_S2C_ActivityInfo s_investmentInfo;            // details of the event `Investment`
inline Protocol::Packet_S2C_ActivityInfo s_NewLoginActivityInfo;      // details of the event `NewLogin`
inline Protocol::Packet_S2C_ActivityInfo s_silverInvestmentInfo;      // details of the event `SilverInvestment`
inline Protocol::Packet_S2C_ActivityInfo s_supperFirstPayInfo;        // details of the event `SuperFirstRecharge`
// Event `DiscountShop`: the packs that are for sale.
inline std::vector<DiscountShopItem> s_activityDiscountShopItems;
// Goods of the points shop. In each row, the numbers at the indices 1 to 3 are the price in points, the reward's type,
// and its value.
inline std::vector<std::vector<int32_t>> s_integateExchangeList;
// Event `ShopAuction`: the lots for which players can bid, by lot id.
inline std::map<int32_t, activitycrossServerShopAuctionBase> s_activitycrossServerShopAuctionRwardInfo;
inline Protocol::Packet_S2C_ActivityInfo s_crossServerCorpsInfoStu;  // details of the event `TeamBattle`
inline Protocol::Packet_S2C_ActivityInfo s_cityShapeActivityInfo;    // details of the event `CityShapes`

}  // namespace GlobelValue
