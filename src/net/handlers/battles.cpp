#include "net/messages/battles.h"

#include <cstdio>

#include "app/DebugLog.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/MyThread.h"

using namespace Protocol;
using G = GlobelValue;

Packet_S2C_BattleRes G::s_battleRes;

// The report's file is named after the bytes of its number.
static std::string reportName(uint64_t id) {
    char name[40];
    const auto byte = [&](int place) { return unsigned(id >> 8 * place & 0xff); };
    return {name, size_t(std::snprintf(name, sizeof name, "%02u%02x%02u%02u%02u%02u%u", byte(7), byte(6), byte(5),
                                       byte(4), byte(3), byte(2), unsigned(id & 0xffff)))};
}

// Those who wait for a battle hear only of one that has a report.
static void battle_res(uint32_t id, Rorize::Buffer& in) {
    Packet_S2C_BattleRes battle;
    battle << in;
    if (battle.reportId != 0) G::reportId = reportName(battle.reportId);
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(battle.coolDown);
    const auto server = G::gameServerAddress.find(battle.serverId.str());
    MyThread::REPORT_SEA_IP = server == G::gameServerAddress.end() ? "" : server->second;
    debugLog("BATTLE SERVERID=%s", battle.serverId.str().c_str());
    G::s_battleRes = battle;
    if (battle.result <= 1) G::s2c_msg[id] = true;
}

static const Handlers battles{unmarked({2263, 2263, battle_res})};
