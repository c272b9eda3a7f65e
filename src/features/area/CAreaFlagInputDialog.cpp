#include "features/area/CAreaFlagInputDialog.h"

#include "state/area.h"

static const Opens<CAreaFlagInputDialog> NAMELESS;

// Null if the city is no longer on the loaded page of the area map.
static Protocol::AreaInfo_S2C* ownCity() {
    auto& cities = G::areaPartInfo.cities;
    return size_t(G::areaIndex) < cities.size() ? &cities[size_t(G::areaIndex)] : nullptr;
}

CAreaFlagInputDialog::CAreaFlagInputDialog()
    : CityTextDialog("area.flag.prompt", {24, 24}, 1, ownCity() ? ownCity()->flag.str() : "") {}

// Sends the new flag. Also changes the loaded page of the area map, so that the player sees the flag at once.
bool CAreaFlagInputDialog::save(const std::string& text) {
    if (Protocol::AreaInfo_S2C* city = ownCity()) {
        Protocol::send(
            Protocol::Packet_C2S_ChangePlayerFlag{{uint32_t(G::currWorldId), uint32_t(G::areaPage), city->slot}, text});
        G::setCityFlag(city->slot, text);
    }
    return true;
}
