/*
 * Keeps the state of the travel board. Most replies are just stored, but a throw of the dice also
 * uses up one of the day's throws, and a change of owner updates the list of inns. A new day
 * restores the throws and resets the counters of bought and forced dice.
 */
#include "state/travel_board.h"

#include <algorithm>

#include "config/lookups/city.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"

using namespace Protocol;

static void useTravelThrow() {
    if (G::s_enterTravelWorld.leftTimes > 0) --G::s_enterTravelWorld.leftTimes;
}
static void play_dice(const Packet_S2C_PlayDice& thrown) {
    if (!thrown.diceNumber) return;  // the server has refused the throw
    useTravelThrow();
    // Lengthens the cool-down by five minutes. Don't change `arrived`: the whole cool-down is counted from that time.
    uint32_t& coolDown = G::charTimeInfo[Packet_S2C_CharTimeInfo::Dice].value;
    // Remove the mark before comparing, or it would count as seconds. The mark returns as long as
    // the total is at most 3600: 3300 becomes 3600 with the mark, and the next throw makes it 3900
    // without.
    const uint32_t seconds = (coolDown + 300) & ~MarkedCoolDown::AllowedMark;
    coolDown = seconds <= 3600 ? seconds | MarkedCoolDown::AllowedMark : seconds;
}
// A forced throw uses up a normal throw as well, but doesn't lengthen the cool-down. A dice number
// of 0 changes nothing.
static void force_forward(const Packet_S2C_ForceFoward& thrown) {
    if (!thrown.diceNumber) return;
    useTravelThrow();
    ++G::s_enterTravelWorld.forceDiceTimes;
}
// Stores the new owner of an inn. The board can't do this, because several of these messages may arrive while the
// player watches a battle.
static void travel_change_owner(const Packet_S2C_TravelChangeOwner& change) {
    const auto& [squareId, owner] = change;
    auto& hotels = G::s_enterTravelWorld.hotelList;
    // An empty area means that the inn has no owner now. Its row stays in the list with only the
    // square's id.
    if (!owner.area[0]) {
        for (TravelHotelInfo& hotel : hotels)
            if (hotel.squareId == squareId) hotel = {squareId, 0, 0, 0, {}};
        return;
    }
    auto hotel = std::ranges::find(hotels, squareId, &TravelHotelInfo::squareId);
    if (hotel == hotels.end()) {
        // Squares that the config doesn't know get no row. A new row is then filled by the same
        // assignment as an old one: it lasts 86400 seconds, which is one day, and its purchase
        // count rises by one.
        if (!CCDataTools::getTravelInfoById(int(squareId))) return;
        hotel = hotels.emplace(hotels.end());
    }
    *hotel = {squareId, uint32_t(CCDataUitls::serverTime() + 86400), 0, uint16_t(hotel->buyTimes + 1), owner};
}

static const Handlers NAMELESS{
    keep<&G::s_enterTravelWorld>(S_2_C_ENTER_TRAVEL_WORLD),
    keep<&G::s_travelPlayDice, play_dice>(S_2_C_PLAY_DICE),
    keep<&G::s_forceFoward, force_forward>(S_2_C_FORCE_FORWARD),
    keep<&G::s_travelBuyTimes>(S_2_C_TRAVEL_BUY_TIMES),
    keep<&G::s_meetTreasure>(S_2_C_MEET_TREASURE),
    keep<&G::s_arriveTerminal>(S_2_C_ARRIVE_TERMINAL),
    keep<&G::s_arriveStage>(S_2_C_ARRIVE_STAGE),
    keep<&G::s_meetBuff>(S_2_C_MEET_BUFF),
    keep<&G::s_meetAdventrue>(S_2_C_MEET_ADVENTURE),
    keep<&G::s_meetRewardOrder>(S_2_C_MEET_REWARD_ORDER),
    keep<&G::s_getAnimalReward>(S_2_C_GET_ANIMAL_REWARD),
    mark(S_2_C_GET_ROBBER_REWARD),
    keep<&G::s_payTaxes>(S_2_C_PAY_TAXES),
    keep<&G::s_buyHotel>(S_2_C_BUY_HOTEL),
    take<travel_change_owner>(S_2_C_TRAVEL_CHANGE_OWNER),
    keep<&G::s_travelBlackShopMsg>(S_2_C_TRAVEL_BLACKSHOP_MSG),
    keep<&G::s_gamble>(S_2_C_GAMBLE),
    keep<&G::s_winGamble>(S_2_C_WIN_GAMBLE),
};
static const Until NAMELESS(NewDay, [] {
    constexpr int16_t throwsOfADay = 36;
    G::s_enterTravelWorld.leftTimes = throwsOfADay;
});
static const Until NAMELESS(NewDay, G::s_enterTravelWorld.buyDiceTimes, G::s_enterTravelWorld.forceDiceTimes);
