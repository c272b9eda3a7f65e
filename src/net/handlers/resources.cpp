#include "net/messages/resources.h"

#include "net/Handlers.h"

using namespace Protocol;
using G = GlobelValue;

Packet_S2C_AreaResInfo G::areaResInfo;
std::map<uint32_t, std::map<uint32_t, Packet_S2C_AreaResInfo>> G::resourceInfos;

static void area_res_info(const Packet_S2C_AreaResInfo& message) {
    const uint32_t world = message.worldId, page = message.page;
    if (message.fields.size() >= message.WholePage) {
        G::areaResInfo = G::resourceInfos[world][page] = message;
        G::resourceFlag[world][page] = true;
        return;
    }
    if (!G::resourceFlag[world][page]) return;
    auto& known = G::resourceInfos[world][page];
    for (const AreaResInfo& changed : message.fields)
        for (AreaResInfo& field : known.fields)
            if (field.fieldId == changed.fieldId) field = changed;
    if (int(world) == G::currWorldId && int(page) == G::resourcePage) G::areaResInfo = known;
}

static const Handlers resources{take<area_res_info>(2197)};
