/*
 * Stores the answers of the arena, numbers 3667 to 3687 without a gap. Most replace their variable
 * and do nothing more. Three have a function of their own: the server time also yields a clock
 * difference and the end of the reward period, a battle result also becomes a chat message, and a
 * status is sorted into one of two slots. The statuses are set back before every new login.
 */
#include "net/messages/arena.h"

#include <ctime>

#include "app/CCDataUitls.h"
#include "app/DebugLog.h"
#include "app/Relogin.h"
#include "engine/Clock.h"
#include "net/Handlers.h"

using G = GlobelValue;

Protocol::Packet_S2C_LoadAthleticsInfo G::s_loadAthleticsInfo;
Protocol::Packet_S2C_LoadAthleticsRank G::s_loadAthleticsRank;
Protocol::Packet_S2C_AthleticsChangePlayer G::s_athleticsChangePlayer;
Protocol::Packet_S2C_AthleticsChallengePlayer G::s_athleticsChallengePlayer;
Protocol::Packet_S2C_AthleticsBuyTimes G::s_AthleticsBuyTimes;
Protocol::Packet_S2C_AthleticsCoolDown G::s_athleticsCoolDown;
Protocol::Packet_S2C_AthleticsBattleData G::s_AthleticsBattleData;
Protocol::Packet_S2C_AthleticsSave G::s_athleticsSave;
Protocol::Packet_S2C_DrawReward G::s_drawReward;
Protocol::Packet_S2C_LoadAthleticsRankPlayerInfo G::s_loadAthleticsRankPlayerInfo;
Protocol::Packet_S2C_AthleticsGetServerTime G::s_athleticsGetServerTime;
Protocol::Packet_S2C_AthleticsExchangeItem G::s_athleticsExchangeItem;
Protocol::Packet_S2C_AthleticsViewReward G::s_athleticsViewReward;
Protocol::Packet_S2C_AthleticsSelfRank G::s_athleticsSelfRank;
Protocol::Packet_S2C_GetAthleticsConfig G::s_getAthleticsConfig;
Protocol::Packet_S2C_GetAthleticsFightGeneral G::s_getAthleticsFightGeneral;
// Slot 0 belongs to kind 1, slot 1 to every other kind; athletics_status chooses between them.
Protocol::Packet_S2C_AthleticsStatus G::s_athleticsStatus[2];
Protocol::Packet_S2C_AthleticsGetIntegral G::s_athleticsGetIntegral;
Protocol::Packet_S2C_AthleticsGetExchangedGeneral G::s_athleticsGetExchangedGeneral;
Protocol::Packet_S2C_AthleticsBattleResult G::s_athleticsBattleResult;
Protocol::Packet_S2C_AthleticsBattleSaveList G::s_athleticsBattleSaveList;

namespace {

// Rewards are given at half past nine in the evening.
void athletics_get_server_time(const Protocol::Packet_S2C_AthleticsGetServerTime& message) {
    G::s_athleticsGetServerTime = message;
    // Server time minus local time: a server at 1000 and a clock at 990 give 10, so adding the
    // difference to the local clock gives the server's time. It is negative when the local clock
    // runs ahead.
    G::s_athleticsFixServerTimeDelta = int32_t(message.time - Clock::now());
    const tm date = CCDataUitls::localDate(message.time);
    debugLog("athletics_get_server_time() %d-%d-%d %02d:%02d:%02d", date.tm_year + 1900, date.tm_mon + 1, date.tm_mday,
             date.tm_hour, date.tm_min, date.tm_sec);
    // The day is that of the server's message, not of the local clock. The fields go in as tm
    // holds them, years since 1900 and months from 0, whereas the log above adds 1900 and 1. A
    // message that comes at 22:00 gives an end that is already half an hour past, not the next
    // evening's.
    G::s_rewardEndTimestamp = CCDataUitls::getTimeStampByDay(date.tm_year, date.tm_mon, date.tm_mday, 21, 30, 0);
}

void athletics_battle_result(const Protocol::Packet_S2C_AthleticsBattleResult& result) {
    G::s_athleticsBattleResult = result;
    CCDataUitls::addAthleticsChatMsg(result);
}

void athletics_status(const Protocol::Packet_S2C_AthleticsStatus& status) {
    // The two kinds arrive in separate messages, so one must not overwrite the other.
    G::s_athleticsStatus[status.kind == 1 ? 0 : 1] = status;
}

const Handlers arena{
    keep<&G::s_loadAthleticsInfo>(3667),
    keep<&G::s_loadAthleticsRank>(3668),
    keep<&G::s_athleticsChangePlayer>(3669),
    keep<&G::s_athleticsChallengePlayer>(3670),
    keep<&G::s_AthleticsBuyTimes>(3671),
    keep<&G::s_athleticsCoolDown>(3672),
    keep<&G::s_AthleticsBattleData>(3673),
    keep<&G::s_athleticsSave>(3674),
    keep<&G::s_drawReward>(3675),
    keep<&G::s_loadAthleticsRankPlayerInfo>(3676),
    take<athletics_get_server_time>(3677),
    keep<&G::s_athleticsExchangeItem>(3678),
    keep<&G::s_athleticsViewReward>(3679),
    keep<&G::s_athleticsSelfRank>(3680),
    keep<&G::s_getAthleticsConfig>(3681),
    keep<&G::s_getAthleticsFightGeneral>(3682),
    take<athletics_status>(3683),
    keep<&G::s_athleticsGetIntegral>(3684),
    keep<&G::s_athleticsGetExchangedGeneral>(3685),
    take<athletics_battle_result>(3686),
    keep<&G::s_athleticsBattleSaveList>(3687),
};

// Both slots get the same starting value, whose second member is 1 and not 0, so forget would not
// do here. Without this the states from before the lost connection would stand until a new status
// of each kind came.
const Relogin freshArena{[] {
    for (auto& status : G::s_athleticsStatus) status = {0, 1, {}};
}};

}  // namespace
