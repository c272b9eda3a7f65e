#include "features/area/CAreaFlagInputDialog.h"

#include "state/area.h"

static const Opens<CAreaFlagInputDialog> NAMELESS;

// Null where the page has changed meanwhile.
static Protocol::AreaInfo_S2C* ownCity() {
    auto& cities = G::areaPartInfo.cities;
    return size_t(G::areaIndex) < cities.size() ? &cities[size_t(G::areaIndex)] : nullptr;
}

CAreaFlagInputDialog::CAreaFlagInputDialog()
    : CityTextDialog("area.flag.prompt", {24, 24}, 1, ownCity() ? ownCity()->flag.str() : "") {}

// The map shows it at once.
bool CAreaFlagInputDialog::save(const std::string& text) {
    if (Protocol::AreaInfo_S2C* city = ownCity()) {
        Protocol::send(
            Protocol::Packet_C2S_ChangePlayerFlag{{uint32_t(G::currWorldId), uint32_t(G::areaPage), city->slot}, text});
        city->flag = text;
        G::areaPartInfos[uint32_t(G::currWorldId)][uint32_t(G::areaPage)] = G::areaPartInfo;
        G::s2c_msg[S_2_C_AREA_PARTINFO] = true;
    }
    return true;
}
