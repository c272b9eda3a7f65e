/*
 * Stores the latest answers about the master's skills and the progress of rank power, without any
 * further work. Each message replaces the one before it, and nothing here clears them on a login.
 */
#include "state/growth.h"

#include "net/Handlers.h"

using namespace Protocol;
namespace G = GlobelValue;

Packet_S2C_AllocMasterSkill G::s_allocMasterSkill;
Packet_S2C_ResetSkill G::s_resetSkill;
Packet_S2C_LoadMasterOtherSkill G::s_loadMasterOtherSkill;
Packet_S2C_MasterSelectTaolueSkill G::s_allocTaolvSkill;
Packet_S2C_RankPowerProgress G::rankPowerProress;

static const Handlers NAMELESS{
    keep<&G::s_allocMasterSkill>(S_2_C_MASTER_ALLOC_SKILL),
    keep<&G::s_resetSkill>(S_2_C_MASTER_RESET_SKILL),
    keep<&G::s_loadMasterOtherSkill>(S_2_C_MASTER_LOAD_OTHER_SKILL),
    keep<&G::s_allocTaolvSkill>(S_2_C_MASTER_SELECT_TAOLUE_SKILL),
    keep<&G::rankPowerProress>(S_2_C_RANK_POWER_PROGRESS),
};
