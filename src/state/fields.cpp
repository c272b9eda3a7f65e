#include "state/fields.h"

#include "config/CCDataTools.h"
#include "net/send.h"
#include "state/GlobelValue.h"

void G::openResourcePage(int32_t page) {
    const auto world = uint32_t(currWorldId), number = uint32_t(page);
    resourcePage = page;
    if (!resourceFlag[world][number]) return Protocol::send(Protocol::Packet_C2S_AreaResInfo{world, number});
    areaResInfo = resourceInfos[world][number];
    s2c_msg[S_2_C_AREA_RES_INFO] = true;
}

static int32_t entry(const std::map<int32_t, int32_t>& entries, int32_t id) {
    const auto found = entries.find(id);
    return found == entries.end() ? 0 : found->second;
}
int32_t G::getResType(int32_t id) { return entry(resTypes, id); }
int32_t G::getResYield(int32_t id) { return entry(resYields, id); }
int32_t G::getMaxResPage(int32_t ident) {
    return CCDataTools::getEntry(XML_NAME::WorldMap, "Object", ident).number("resourcePage", -1);
}
