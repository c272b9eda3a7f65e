#include "state/area.h"

#include <algorithm>

#include "state/GlobelValue.h"

void G::showOnMap(const Protocol::Packet_S2C_AreaPartInfo& part) {
    if (int(part.worldId) != G::currWorldId || int(part.page) != G::areaPage) return;
    const auto& shown = G::areaPartInfo.cities;
    if (const auto touched = size_t(G::areaIndex); touched < shown.size()) {
        const auto same = std::ranges::find(part.cities, shown[touched].slot, &Protocol::AreaInfo_S2C::slot);
        G::areaIndex = same == part.cities.end() ? -1 : int32_t(same - part.cities.begin());
    }
    G::areaPartInfo = part;
    G::s2c_msg[S_2_C_AREA_PARTINFO] = true;
}
void G::setCityFlag(const Protocol::PlaceAddress& at, const std::string& text) {
    changeCity(at, [&](auto& city) { city.flag = text; });
}
