#include "net/messages/generals.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_AllGeneralInfo GlobelValue::allGeneralInfo;
Protocol::Packet_S2C_AllFormationInfo GlobelValue::allFormationInfo;
Protocol::Packet_S2C_RankPowerAttriInfo GlobelValue::rankPowerAtriInfo;
Protocol::Packet_S2C_RankPowerSelfInfo GlobelValue::selfRankPowerInfo;

std::map<uint32_t, Protocol::Packet_S2C_SwornConditionInfo> GlobelValue::s_sAllGeneralLinkData;
Protocol::Packet_S2C_SwornConditionInfo GlobelValue::s_swornConditionInfo;

static void sworn_condition_info(const Protocol::Packet_S2C_SwornConditionInfo& message) {
    GlobelValue::s_sAllGeneralLinkData[message.generalId] = GlobelValue::s_swornConditionInfo = message;
}
static const Handlers generalMessages{
    take<sworn_condition_info>(2374),
    unmarked(keep<&GlobelValue::selfRankPowerInfo>(2449)),
};

static const Relogin generals{[] {
    using G = GlobelValue;
    forget(G::s_sAllGeneralLinkData, G::s_swornConditionInfo);
    forget(G::allGeneralInfo, G::generalList, G::allFormationInfo, G::formations);
    forgetOwned(G::generalMap);
}};
