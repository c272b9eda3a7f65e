#include "state/battles.h"

#include "app/DebugLog.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "state/chooseReport.h"
#include "state/PlayerQueries.h"

using namespace Protocol;

// Sets `G::s2c_msg` only if the battle has taken place. Otherwise a screen could open a replay that doesn't exist.
static void battle_res(uint32_t id, Rorize::Buffer& in) {
    Packet_S2C_BattleRes battle;
    battle << in;
    if (battle.reportId != 0) chooseReport(battle.reportId, hostOfServer(battle.serverId.str()));
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(battle.coolDown);
    debugLog("BATTLE SERVERID=%s", battle.serverId.str().c_str());
    G::s_battleRes = battle;
    if (battle.result <= 1) G::s2c_msg[id] = true;
}

static const Handlers NAMELESS{unmarked(takeBytes<battle_res>(S_2_C_BATTLE_RES))};
static const Until NAMELESS(AnotherRole, G::timeCoff, G::isSeeReport);
