/*
 * Stores the chosen country, the king cup's status and the king's largess, and announces the
 * largess in the system chat.
 */
#include "net/messages/nation.h"

#include "app/CCDataUitls.h"
#include "app/Relogin.h"
#include "config/CCDataTools.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_KingLargess GlobelValue::kingLargess;
Protocol::Packet_S2C_SelectCountryRes GlobelValue::selectCountryRes;

namespace {

void king_largess(const Protocol::Packet_S2C_KingLargess& largess) {
    // The amount stays until largess_benefit in overlay.cpp sets it to 0.
    GlobelValue::kingLargess = largess;
    CCDataUitls::addSystemChatMsg(std::to_string(largess.amount) + CCDataUitls::getSeasonStr(largess.season) +
                                  CCDataTools::getGameString("politics.common.text1"));
}

const Handlers nation{
    keep<&GlobelValue::selectCountryRes>(2156),
    unmarked(keep<&GlobelValue::kingCupStatus>(2859)),
    unmarked(take<king_largess>(2860)),
};
// Only the largess is dropped at a new login; the other two values stay.
const Relogin forgetNation{[] { forget(GlobelValue::kingLargess); }};

}  // namespace
