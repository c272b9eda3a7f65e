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

inline Protocol::Packet_S2C_ActivityInfo s_activityDiscountShopInfo;
inline Protocol::Packet_S2C_ActivityInfo s_activityMonthCardInfo;
inline std::map<int32_t, int32_t> s_demoteHeroInfo;
inline std::map<int32_t, std::vector<int32_t>> s_redPacketsConfigInfo;
inline std::map<std::string, std::vector<std::vector<int32_t>>> g_signInActivityRewardInfo;
inline Protocol::Packet_S2C_ActivityInfo s_activityRedEnvelopeInfo;
inline Protocol::Packet_S2C_ActivityInfo s_activitycrossServerShopAuctionInfo;
inline std::vector<int32_t> s_totalGenerals;
inline Protocol::Packet_S2C_ActivityInfo s_travelActivityInfo;
// Shared by all events that have no variable of their own. `detailsOf` finds the variable of an event.
inline Protocol::Packet_S2C_ActivityInfo activityInfo;
Protocol::Packet_S2C_ActivityInfo& detailsOf(int type);
inline Protocol::Packet_S2C_ActivityInfo s_activityContunityPayInfo;
inline Protocol::Packet_S2C_ActivityInfo s_activityMasterUpLvlInfo;
inline Protocol::Packet_S2C_ActivityInfo s_activityMoreDayLoginRewardInfo;
inline Protocol::Packet_S2C_ActivityInfo s_activityOtherBroadCastInfo;
inline Protocol::Packet_S2C_ActivityInfo s_demoteInfo;
inline Protocol::Packet_S2C_ActivityInfo s_demoteInfoExt;
inline Protocol::Packet_S2C_ActivityInfo s_epiphqnyInfo;
inline std::map<int32_t, std::vector<activityMoreLoginRewardBase>> s_activityMoreDayLoginRewardConfigInfo;
inline int32_t s_demoteNeedCostNum = 0;
inline int32_t s_demoteNeedPayNum = 0;
inline Protocol::Packet_S2C_ActivityInfo s_everyStepInfo;
inline Protocol::Packet_S2C_ActivityInfo s_newEveryStepInfo;
inline Protocol::Packet_S2C_ActivityInfo s_onlineRewardActivityInfo;
inline Protocol::Packet_S2C_ActivityInfo s_investmentInfo;
inline Protocol::Packet_S2C_ActivityInfo s_NewLoginActivityInfo;
inline Protocol::Packet_S2C_ActivityInfo s_silverInvestmentInfo;
inline Protocol::Packet_S2C_ActivityInfo s_supperFirstPayInfo;
inline std::vector<DiscountShopItem> s_activityDiscountShopItems;
inline std::vector<std::vector<int32_t>> s_integateExchangeList;
inline std::map<int32_t, activitycrossServerShopAuctionBase> s_activitycrossServerShopAuctionRwardInfo;
inline Protocol::Packet_S2C_ActivityInfo s_crossServerCorpsInfoStu;
inline Protocol::Packet_S2C_ActivityInfo s_cityShapeActivityInfo;

}  // namespace GlobelValue
