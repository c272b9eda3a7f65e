#include "net/messages/generals.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_AllGeneralInfo GlobelValue::allGeneralInfo;
Protocol::Packet_S2C_AllFormationInfo GlobelValue::allFormationInfo;
Protocol::Packet_S2C_RankPowerAttriInfo GlobelValue::rankPowerAtriInfo;
Protocol::Packet_S2C_RankPowerSelfInfo GlobelValue::selfRankPowerInfo;

static const Handlers power{unmarked(keep<&GlobelValue::selfRankPowerInfo>(2449))};
static const Relogin generals{[] {
    using G = GlobelValue;
    forget(G::allGeneralInfo, G::generalList, G::allFormationInfo, G::formations);
    forgetOwned(G::generalMap);
}};
