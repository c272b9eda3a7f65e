/*
 * Builds the list of the city's buildings and a table that finds each by its type. The list may
 * come in several messages, each added to the last, so it has to be emptied before a new login or
 * the buildings would be there twice.
 */
#include "net/messages/city.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

using namespace Protocol;

Packet_S2C_CitysInfo GlobelValue::citysInfo;
Packet_S2C_CityBuildTime GlobelValue::buildTime;

namespace {

// These have no record of their own: their levels are those of the main building and of building 18.
void deriveBuildings() {
    // Static, because the table keeps pointers to these after the function returns. The levels are
    // copies, so they have to be derived again after each change of the list.
    static BuildingInfo derived[3];
    const struct { uint32_t type, source; } places[] = {{1, 0}, {2, 0}, {4, 18}};
    for (size_t i = 0; i < std::size(derived); ++i) {
        derived[i] = {0, 0, uint16_t(GlobelValue::buildingLevel(places[i].source))};
        GlobelValue::buildings[places[i].type] = &derived[i];
    }
}

void city_infos(const Packet_S2C_CitysInfo& message) {
    auto& all = GlobelValue::citysInfo.buildings;
    // Only the first part sets the value; later parts add buildings alone.
    if (all.empty()) GlobelValue::citysInfo.value = message.value;
    all.insert(all.end(), message.buildings.begin(), message.buildings.end());
    // Adding can move the records already there, so the pointers to all are set anew, not just
    // those to the new ones. Of two records with one type the later wins.
    for (BuildingInfo& building : all)
        if (building.type < std::size(GlobelValue::buildings)) GlobelValue::buildings[building.type] = &building;
    deriveBuildings();
}

void city_build_time(const Packet_S2C_CityBuildTime& message) {
    GlobelValue::buildTime = message;
    auto& [count, builders] = GlobelValue::buildTime;
    // A count larger than the array is cut to its size, so that readers can loop up to it. The
    // places beyond it are blanked.
    count = uint8_t(std::min<size_t>(count, builders.size()));
    for (size_t i = count; i < builders.size(); ++i) builders[i] = {};
}

const Handlers city{
    take<city_infos>(2152),
    unmarked(take<city_build_time>(2154)),
};
const Relogin forgetCity{[] {
    forget(GlobelValue::citysInfo);
    std::fill(std::begin(GlobelValue::buildings), std::end(GlobelValue::buildings), nullptr);
}};

}  // namespace
