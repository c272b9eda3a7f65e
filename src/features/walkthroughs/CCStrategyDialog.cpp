/*
 * Chooses by mode which guide request to send and which global list its reply fills, and leaves
 * the rows, tabs and replays to WalkthroughDialog.
 */
#include "features/walkthroughs/CCStrategyDialog.h"

#include "net/messages/character.h"
#include "state/campaign.h"
#include "state/walkthroughs.h"

using namespace Protocol;

static const Opens<CCStrategyDialog> NAMELESS{[] { addToScene(make<CCStrategyDialog>(0, 1, CCStrategyDialog::Army)); }};

CCStrategyDialog::CCStrategyDialog(int campaignId, int country, int mode)
    : WalkthroughDialog(game_str("lk.gl"), country), m_campaignId(campaignId), m_mode(mode) {
    // Elite and Army wait for the same reply and read the same list, so only the request differs
    // between them. The ancient city has its own reply and list.
    if (mode == AncientCity)
        load(Packet_C2S_AncientCityLookUpGuide{uint8_t(country)}, S_2_C_ANCIENT_CITY_LOOKUP_GUIDE,
             G::s_lookUpAncientCityGuide.guides);
    else if (mode == Elite)
        load(Packet_C2S_EliteInstanceGuide{uint32_t(campaignId), uint32_t(country)}, S_2_C_INSTANCE_NPC_GUIDE,
             G::instanceNpcGuide.guides);
    else
        load(Packet_C2S_LookUpInstanceNpcGuide{campaignId ? uint32_t(campaignId) : G::charInfo.campaignId,
                                               uint32_t(G::army.number("ident")), uint32_t(country)},
             S_2_C_INSTANCE_NPC_GUIDE, G::instanceNpcGuide.guides);
}

// The new dialog takes over the campaign and the mode, so switching tabs changes only the country.
void CCStrategyDialog::openFor(int country) {
    addToScene(make<CCStrategyDialog>(m_campaignId, country, m_mode), m_mode == AncientCity ? 2048 : 50);
}
