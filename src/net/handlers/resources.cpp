/*
 * Caches resource fields by world and page, and starts the plunder cooldown when a plunder result
 * arrives.
 */
#include "state/resources.h"

#include "net/Handlers.h"
#include "net/messages/character.h"

using namespace Protocol;
namespace G = GlobelValue;

Packet_S2C_AreaResInfo G::areaResInfo;
std::map<uint32_t, std::map<uint32_t, Packet_S2C_AreaResInfo>> G::resourceInfos;
Packet_S2C_PlunderRes G::plunderRes;

static void area_res_info(const Packet_S2C_AreaResInfo& message) {
    const uint32_t world = message.worldId, page = message.page;
    // A message with at least WholePage fields replaces the page; a shorter one only lists
    // changes.
    if (message.fields.size() >= message.WholePage) {
        G::areaResInfo = G::resourceInfos[world][page] = message;
        G::resourceFlag[world][page] = true;
        return;
    }
    // Changes to a page that was never loaded whole are dropped, as there is nothing to apply them
    // to.
    if (!G::resourceFlag[world][page]) return;
    auto& known = G::resourceInfos[world][page];
    for (const AreaResInfo& changed : message.fields)
        for (AreaResInfo& field : known.fields)
            if (field.fieldId == changed.fieldId) field = changed;
    // Changes to a page that isn't on view stay in the cache only.
    if (int(world) == G::currWorldId && int(page) == G::resourcePage) G::areaResInfo = known;
}

static void plunder_res(const Packet_S2C_PlunderRes& plunder) {
    G::plunderRes = plunder;
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Plunder].start(plunder.coolDown);
}

static const Handlers resources{take<area_res_info>(S_2_C_AREA_RES_INFO), take<plunder_res>(S_2_C_PLUNDER_RES)};
