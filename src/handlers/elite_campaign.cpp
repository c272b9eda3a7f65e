#include "state/elite_campaign.h"

#include "net/Handlers.h"
#include "state/income_finder.h"

static void elite_instance_info(const Protocol::Packet_S2C_EliteInstanceInfo& message) {
    Protocol::Packet_S2C_EliteInstanceInfo* const copies[] = {&G::s_eliteInstaceInfo_id1, &G::s_eliteInstaceInfo_id2,
                                                              &G::s_eliteInstaceInfo_id3, &G::s_eliteInstaceInfo_id4,
                                                              &G::s_eliteInstaceInfo_id5};
    const uint32_t map = message.eliteId;
    if (map >= 1 && map <= std::size(copies)) *copies[map - 1] = message;
    if (map == 1) G::s_findInfoState[G::Findable::EliteMaps] = 1;
    if (map == 2) G::s_findInfoState[G::Findable::SecondEliteMap] = 1;
}

static const Handlers NAMELESS{
    keep<&G::s_eliteInstanceInfo, elite_instance_info>(S_2_C_ELITE_INSTANCE_INFO),
    keep<&G::s_eliteCardsInfo>(S_2_C_ELITE_CARDS_INFO),
    mark(S_2_S_ELITE_CARD_BUY),
    keep<&G::s_eliteCardUse>(S_2_S_ELITE_CARD_USE),
    keep<&G::s_eliteAutoAttack>(S_2_C_ELITE_INSTANCE_AUTO_ATTACK),
};
static const Until NAMELESS(EachLogin, G::s_eliteInstanceInfo);
static const Until NAMELESS(AnotherRole, G::s_eliteInstaceInfo_id1, G::s_eliteInstaceInfo_id2,
                            G::s_eliteInstaceInfo_id3, G::s_eliteInstaceInfo_id4, G::s_eliteInstaceInfo_id5,
                            G::s_SuperCampaignSkipState);
