#pragma once
#include <map>

#include "net/messages/activities.h"

namespace GlobelValue {

// What the texts of some events say.
struct activityMoreLoginRewardBase {
    int32_t type{}, first{}, second{};  // an item or general, and how many or of which level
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

extern Protocol::Packet_S2C_ActivityInfo s_activityDiscountShopInfo;
extern Protocol::Packet_S2C_ActivityInfo s_activityMonthCardInfo;
inline std::map<int32_t, int32_t> s_demoteHeroInfo;
inline std::map<int32_t, std::vector<int32_t>> s_redPacketsConfigInfo;
inline std::map<std::string, std::vector<std::vector<int32_t>>> g_signInActivityRewardInfo;
extern Protocol::Packet_S2C_ActivityInfo s_activityRedEnvelopeInfo;
extern Protocol::Packet_S2C_ActivityInfo s_activitycrossServerShopAuctionInfo;
inline std::vector<int32_t> s_totalGenerals;
extern Protocol::Packet_S2C_ActivityInfo s_travelActivityInfo;
extern Protocol::Packet_S2C_ActivityInfo activityInfo;
extern Protocol::Packet_S2C_ActivityInfo s_activityContunityPayInfo;
extern Protocol::Packet_S2C_ActivityInfo s_activityMasterUpLvlInfo;
extern Protocol::Packet_S2C_ActivityInfo s_activityMoreDayLoginRewardInfo;
extern Protocol::Packet_S2C_ActivityInfo s_activityOtherBroadCastInfo;
extern Protocol::Packet_S2C_ActivityInfo s_demoteInfo;
extern Protocol::Packet_S2C_ActivityInfo s_demoteInfoExt;
extern Protocol::Packet_S2C_ActivityInfo s_epiphqnyInfo;
extern std::map<int32_t, std::vector<activityMoreLoginRewardBase>> s_activityMoreDayLoginRewardConfigInfo;
inline int32_t s_demoteNeedCostNum = 0;
inline int32_t s_demoteNeedPayNum = 0;
extern Protocol::Packet_S2C_ActivityInfo s_everyStepInfo;
extern Protocol::Packet_S2C_ActivityInfo s_newEveryStepInfo;
extern Protocol::Packet_S2C_ActivityInfo s_onlineRewardActivityInfo;
extern Protocol::Packet_S2C_ActivityInfo s_investmentInfo;
extern Protocol::Packet_S2C_ActivityInfo s_NewLoginActivityInfo;
extern Protocol::Packet_S2C_ActivityInfo s_silverInvestmentInfo;
extern Protocol::Packet_S2C_ActivityInfo s_supperFirstPayInfo;
extern std::vector<DiscountShopItem> s_activityDiscountShopItems;
inline std::vector<std::vector<int32_t>> s_integateExchangeList;
extern std::map<int32_t, activitycrossServerShopAuctionBase> s_activitycrossServerShopAuctionRwardInfo;
extern Protocol::Packet_S2C_ActivityInfo s_crossServerCorpsInfoStu;
extern Protocol::Packet_S2C_ActivityInfo s_cityShapeActivityInfo;

}  // namespace GlobelValue
