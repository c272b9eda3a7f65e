/*
 * Stores what the server sends about the arena, mostly by keeping a whole message in one global. A
 * few messages need more work: the server time becomes a clock difference and a reward time, a
 * status goes into one of two slots, and an exchange updates two stored records. The table ties
 * message numbers to this work, and the `Until` objects name what is forgotten at a login, with
 * another role or on a new day.
 */
#include "state/arena.h"

#include <ctime>

#include "app/DebugLog.h"
#include "net/Handlers.h"
#include "state/CCDataUitls.h"
#include "state/chat.h"

namespace {

// Stores how much the clocks of the server and the device differ, and when today's rewards are handed out: at 21:30.
void athletics_get_server_time(const Protocol::Packet_S2C_AthleticsGetServerTime& message) {
    // Server minus device, so the value is negative if the device is ahead: 1000 against 1010
    // gives -10.
    G::s_athleticsFixServerTimeDelta = int32_t(message.time - Arrived::now());
    const tm date = CCDataUitls::localDate(message.time);
    debugLog("athletics_get_server_time() %d-%d-%d %02d:%02d:%02d", date.tm_year + 1900, date.tm_mon + 1, date.tm_mday,
             date.tm_hour, date.tm_min, date.tm_sec);
    // The day is the server's, not the device's. The call takes the raw `tm` fields (years since
    // 1900, months from 0), unlike the log line above.
    G::s_rewardEndTimestamp = CCDataUitls::getTimeStampByDay(date.tm_year, date.tm_mon, date.tm_mday, 21, 30, 0);
}

void athletics_status(const Protocol::Packet_S2C_AthleticsStatus& status) {
    // Kind 1 goes to slot 0 and any other kind to slot 1, so an unknown kind can't leave the two
    // slots.
    G::s_athleticsStatus[status.kind == 1 ? 0 : 1] = status;
}

void athletics_exchange_item(const Protocol::Packet_S2C_AthleticsExchangeItem& message) {
    // The message has the points that are left, not the price, so both copies are overwritten and
    // not reduced.
    G::s_athleticsGetIntegral.points = G::s_loadAthleticsInfo.points = message.remainingPoints;
    ++G::s_athleticsGetIntegral.exchangeCount;
}

const Handlers NAMELESS{
    keep<&G::s_loadAthleticsInfo>(S_2_C_ENTER_ATHLETICS),
    keep<&G::s_loadAthleticsRank>(S_2_C_LOAD_ATHLETIC_RANK),
    keep<&G::s_athleticsChangePlayer>(S_2_C_ATHLETICS_CHANGE_PLAYER),
    keep<&G::s_athleticsChallengePlayer>(S_2_C_ATHLETICS_CHALLENGE_PLAYER),
    keep<&G::s_AthleticsBuyTimes>(S_2_C_ATHLETICS_BUY_TIMES),
    keep<&G::s_athleticsCoolDown>(S_2_C_ATHLETICS_COOL_DOWN),
    keep<&G::s_AthleticsBattleData>(S_2_C_ATHLETICS_BATTLE_DATA),
    keep<&G::s_athleticsSave>(S_2_C_ATHLETICS_SAVE),
    keep<&G::s_drawReward>(S_2_C_ATHLETICS_DRAW_REWARD),
    keep<&G::s_loadAthleticsRankPlayerInfo>(S_2_C_ATHLETICS_LOAD_RANK_PLAYER_INFO),
    keep<&G::s_athleticsGetServerTime, athletics_get_server_time>(S_2_C_ATHLETICS_GET_SERVER_TIME),
    take<athletics_exchange_item>(S_2_C_ATHLETICS_EXCHANGE_ITEM),
    keep<&G::s_athleticsViewReward>(S_2_C_ATHLETICS_VIEW_REWARD),
    keep<&G::s_athleticsSelfRank>(S_2_C_ATHLETICS_SELF_RANK),
    keep<&G::s_getAthleticsConfig>(S_2_C_GET_ATHLETICS_CONFIG),
    keep<&G::s_getAthleticsFightGeneral>(S_2_C_ATHLETICS_GET_FIGHT_GENERAL),
    take<athletics_status>(S_2_C_ATHLETICS_STATUS),
    keep<&G::s_athleticsGetIntegral>(S_2_C_ATHLETICS_GET_INTEGRAL),
    keep<&G::s_athleticsGetExchangedGeneral>(S_2_C_ATHLETICS_GET_EXCHANGED_GENERAL),
    keep<&G::s_athleticsBattleResult, CCDataUitls::addAthleticsChatMsg>(S_2_C_ATHLETICS_BATTLE_RESULT),
    keep<&G::s_athleticsBattleSaveList>(S_2_C_ATHLETICS_BATTLE_SAVE_LIST),
};
const Until NAMELESS(EachLogin, G::s_athleticsStatus);
const Until NAMELESS(AnotherRole, G::s_athleticsReportIdMap);
// Only the count starts again each day. The points in the same record stay.
const Until NAMELESS(NewDay, G::s_athleticsGetIntegral.exchangeCount);

}  // namespace
