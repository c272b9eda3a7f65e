/*
 * Applies the server's news about the player's country, the king cup and the king's largess.
 * Largess messages also become lines in the system chat, so the player sees them without opening a
 * dialog.
 */
#include "state/nation.h"

#include "config/CCDataTools.h"
#include "config/game_str.h"
#include "net/Handlers.h"
#include "state/CCDataUitls.h"
#include "state/chat.h"
#include "state/GlobelValue.h"

namespace {

void select_res(const Protocol::Packet_S2C_SelectCountryRes& chosen) {
    // Result 0 means success. After any other result the player keeps his present country.
    if (chosen.result == 0) G::charInfo.country = chosen.country;
}
void king_cup_state(const uint8_t& state) { G::kingCupStatus = state; }

void king_largess(const Protocol::Packet_S2C_KingLargess& largess) {
    CCDataUitls::addSystemChatMsg(std::to_string(largess.amount) + CCDataUitls::getSeasonStr(largess.season) +
                                  CCDataTools::getGameString("politics.common.text1"));
}

void largess_benefit(const Protocol::Packet_S2C_LargessBenifit&) {
    // The largess has been used up, so no amount may remain in the stored message.
    G::kingLargess.amount = 0;
    CCDataUitls::addSystemChatMsg(game_str("politics.common.text2"));
    CCDataUitls::addSystemChatMsg(CCDataUitls::getLargessStr());
}

const Handlers NAMELESS{
    keep<&G::selectCountryRes, select_res>(S_2_C_SELECT_RES),
    unmarked(take<king_cup_state>(S_2_C_KING_CUP_STATE)),
    unmarked(keep<&G::kingLargess, king_largess>(S_2_C_KING_LARGESS)),
    keep<&G::largessBenifit, largess_benefit>(S_2_C_LARGESS_BENIFIT),
    keep<&G::loadmainInfo>(S_2_C_LOAD_MAIN_INFO),
};
// Both values are reset at each login, until the server sends them again.
const Until NAMELESS(EachLogin, G::kingLargess, G::kingCupStatus);

}  // namespace
