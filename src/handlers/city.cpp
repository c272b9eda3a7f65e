/*
 * Applies the server's messages about the city to the shared state in `G`: buildings and their
 * levels, the builders' times, and the move to another area. Some buildings have no level of their
 * own, so `follow` recomputes them from their source after a list of buildings and after a
 * successful upgrade. The table at the end binds the functions to message ids.
 */
#include "state/city.h"

#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/send.h"
#include "state/GlobelValue.h"

using namespace Protocol;

namespace {

// These buildings copy the level of the building in `source`.
constexpr struct {
    uint32_t type, source;
} followers[] = {{Building::Treasury, Building::Main},
                 {Building::Granary, Building::Main},
                 {Building::Smeltery, Building::Workshop}};
void follow(uint32_t type, uint32_t source) {
    G::buildings[type] = BuildingInfo{0, 0, uint16_t(G::buildingLevel(source))};
}

void city_infos(const Packet_S2C_CitysInfo& message) {
    auto& all = G::citysInfo.buildings;
    // The list may come in several messages. Their buildings are appended, and `value` is taken
    // only while the list is still empty.
    if (all.empty()) G::citysInfo.value = message.value;
    all.insert(all.end(), message.buildings.begin(), message.buildings.end());
    for (const BuildingInfo& building : message.buildings)
        if (building.type < std::size(G::buildings)) G::buildings[building.type] = building;
    // This comes last, because the loop above may have overwritten a follower or changed the level
    // of its source.
    for (const auto& [type, source] : followers) follow(type, source);
}

void city_build_time(const Packet_S2C_CityBuildTime&) {
    auto& [count, builders] = G::buildTime;
    // The message is already in `G::buildTime` here. The count can't exceed the slots, and slots
    // past it are emptied: with a count of 2, everything from index 2 on.
    count = uint8_t(std::min<size_t>(count, builders.size()));
    for (size_t i = count; i < builders.size(); ++i) builders[i] = {};
}

void city_lvlup(const Packet_S2C_CityLvlUp& message) {
    if (message.result != 0) return;
    if (message.type < std::size(G::buildings))
        if (auto& building = G::buildings[message.type]) building->level = message.level;
    for (const auto& [type, source] : followers)
        if (source == message.type) follow(type, source);
    G::build_id = int32_t(message.type);
    // The handler is registered as `unmarked`, so the mark is set here, and only after a
    // successful upgrade.
    G::s2c_msg[S_2_C_CITY_LVLUP] = true;
}

void buy_build_list_res(const Packet_S2C_BuyBuildListNumsRes& message) {
    auto& [count, builders] = G::buildTime;
    if (message.result == 0) count = uint8_t(std::min<size_t>(message.builders, builders.size()));
    G::buyBuildTeamRes = message.result;
}

void movein_res(const Packet_S2C_MoveinRes& message) {
    // The wait and the answer are recorded even for a refused move, before the check below.
    G::charTimeInfo[Packet_S2C_CharTimeInfo::CityMove].start(message.coolDown);
    G::moveInRes = message;
    if (!message.worldId) return;  // the server has refused the move
    G::charInfo.worldId = uint8_t(message.worldId);
    G::charInfo.areaPage = uint16_t(message.page);
}

const Handlers NAMELESS{
    keep<&G::collectionInfo>(S_2_C_LOAD_COLLECTION_INFO),
    take<city_infos>(S_2_C_CITY_INFOS),
    unmarked(keep<&G::buildTime, city_build_time>(S_2_C_CITY_BUILD_TIME)),
    unmarked(take<city_lvlup>(S_2_C_CITY_LVLUP)),
    take<buy_build_list_res>(S_2_C_BUY_BUILD_LIST_RES),
    take<movein_res>(S_2_C_MOVEIN_RES),
    keep<&G::s_mainCityLock>(S_2_C_MAIN_CITY_LOCK),
};
const Until NAMELESS(EachLogin, G::citysInfo, G::buildings);
const Until NAMELESS(NewDay, [] { send(Packet_C2S_LoadCollectionInfo()); });

}  // namespace
