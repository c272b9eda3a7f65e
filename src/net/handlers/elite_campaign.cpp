/*
 * Keeps the elite card and auto attack answers, merely marks a purchase, and ties the skip state
 * to the stay of one role.
 */
#include "state/elite_campaign.h"

#include "net/Handlers.h"

static const Handlers NAMELESS{
    keep<&G::s_eliteCardsInfo>(S_2_C_ELITE_CARDS_INFO),
    mark(S_2_S_ELITE_CARD_BUY),
    keep<&G::s_eliteCardUse>(S_2_S_ELITE_CARD_USE),
    keep<&G::s_eliteAutoAttack>(S_2_C_ELITE_INSTANCE_AUTO_ATTACK),
};
static const Until NAMELESS(AnotherRole, G::s_SuperCampaignSkipState);
