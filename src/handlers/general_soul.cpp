/*
 * Stores the state of the generals' soul beasts, derives their bonus to the fight force, and
 * passes the report of a soul battle on to `chooseReport`.
 */
#include "state/general_soul.h"

#include "app/DebugLog.h"
#include "config/lookups/generals.h"
#include "net/Handlers.h"
#include "net/messages/generals.h"
#include "state/chooseReport.h"

// Each level of the first four soul beasts adds to the fight force of all generals.
static void general_soul_info(const Protocol::Packet_S2C_GeneralSoulInfo& info) {
    // The order matters, since the position plus 1 is the number of the beast passed to
    // `getGeneralSoulLvl`: dragon is 1 and basaltic is 4.
    const int32_t experience[] = {info.dragon, info.tiger, info.suzaku, info.basaltic};
    int levels = 0;
    for (int beast = 0; beast < 4; ++beast) levels += CCDataTools::getGeneralSoulLvl(experience[beast], beast + 1);
    // Levels 3, 2, 0 and 1 add up to 6 and give 60. The value is assigned, not added, so a
    // repeated message doesn't count twice.
    G::rankPowerAtriInfo.generalSoulValue = 10 * levels;
}
static void general_soul_equip_info(const Protocol::Packet_S2C_GeneralSoulEquipInfo& info) {
    debugLog("dragon=%d,tiger=%d,basaltic=%d,suzaku=%d", info.dragon, info.tiger, info.basaltic, info.suzaku);
}
static void general_soul_battle(const Protocol::Packet_S2C_GeneralSoulBattle& battle) {
    chooseReport(battle.battle_report_id);
    debugLog("battle_report_id=%lld,iswin=%u,npc_name_len=%zu,npc_name=%s", (long long)battle.battle_report_id,
             battle.iswin, battle.npc_name.str().size(), battle.npc_name.str().c_str());
}

static const Handlers NAMELESS{
    keep<&G::generalSoulInfo, general_soul_info>(S_2_C_GENERAL_SOUL_INFO),
    keep<&G::generalSoulEquipInfo, general_soul_equip_info>(S_2_C_GENERAL_SOUL_EQUIP_INFO),
    keep<&G::generalsoulBattle, general_soul_battle>(S_2_C_GENERAL_SOUL_Battle),
};

static const Until NAMELESS(AnotherRole, G::preGeneralSoulInfo);
