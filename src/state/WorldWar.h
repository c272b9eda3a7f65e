// Helpers for the war for the world. The functions that look up a record return null if there is none.
#pragma once
#include "state/GlobelValue.h"
#include "state/war_fight.h"

namespace Protocol {
struct SGeneralInfo;
}
namespace WorldWar {

constexpr size_t MostBases = 5, MostArmies = 5, MostReserves = 10;
constexpr int32_t ScourgeOrders = 20;  // the price, in war orders, of a fight against bandits or another scourge

// Plots are actions that the player buys in the war, like a fire or a truce.
struct Plot {
    enum Id {
        Harvest = 1,
        Repair,
        ForcedMarch,
        Heal,
        Fire,
        Plunder = 7,
        Blockade,
        Truce,
        Unrest,
        Unlisted = 12,
        Rally = 18
    };
};
// Some plots (actions that the player buys in the war) exist in several grades. A stronger grade ends the weaker ones.
// While it runs, the player can't buy a weaker one.
struct PlotGrades {
    int plotId;
    // The ids of the stronger and the weaker grades, 0 for none.
    std::array<int, 2> stronger, weaker;
};
PlotGrades gradesOf(int plotId);
// The fee in gold that a plot costs in addition to its price. `plots` is the number of plots that the player has used
// today.
inline int64_t feeAfter(int64_t plots) { return std::clamp<int64_t>(10 * plots - 20, 0, 50); }

template <class Rows, class Member>
auto* findIn(Rows& rows, Member member, uint32_t id) {
    const auto row = std::ranges::find_if(rows, [&](const auto& one) { return one.*member == id; });
    return row == rows.end() ? nullptr : &*row;
}
inline uint32_t ownLord() { return G::s_worldCityPlayerInfo.lordId; }
Protocol::WorldCityInfo* city(uint32_t cityId);
Protocol::WorldCityBaseInfo* base(uint32_t cityId);
Protocol::WorldCityArmyInfo* army(uint32_t armyId);
Protocol::WorldCityReserveArmyInfo* reserve(uint32_t armyId);
std::array<int32_t, 3> attributesOf(const Protocol::SGeneralInfo& general, bool withBonuses = true);
// Updates the list of armies in `G::s_worldCityPlayerInfo`. Call it when the player has got or lost an army.
void countArmies();

// "[name of the server]" for another server, empty for the player's own.
std::string serverPrefix(const Text<30>& serverId);

}  // namespace WorldWar

namespace GlobelValue {
void deletePlotById(int32_t id);
}
namespace CCDataTools {
// If the server hasn't sent this city, the result's `cityId` is uint16_t(-1).
Protocol::WorldCityInfo getWorldCityInfo(int cityId);
// The cities that the player can choose as the target of an army in this city. There may be no route to some of them.
std::vector<int> getCanMovetoCities(int cityId);
// Returns the route with the fewest cities, including both ends. The cities between the ends must belong to the lord
// for whom the player fights. Without such a route, the result is empty.
std::vector<int> getWorldBattlePath(int fromCity, int toCity);
// The plots that the player's VIP level allows. Plots are special actions of the war for the world.
std::vector<CCXMLData> getWorldMapPlots();
}  // namespace CCDataTools
