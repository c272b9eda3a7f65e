#include "features/war_fight/WarFightPlots.h"

#include "config/lookups/battleMaps.h"
#include "features/war_fight/WarFightPage.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/war_fight.h"

namespace WarFight::Plots {
namespace {

int firstRunning(const std::array<int, 2>& plotIds) {
    for (const int id : plotIds) {
        const auto* plot = findIn(G::s_worldCityPlotlist.plots, &Protocol::WorldCityPlotInfo::plotId, uint32_t(id));
        if (id && plot && plot->endTime > CCDataUitls::serverTime()) return id;
    }
    return 0;
}

}  // namespace

CCXMLData record(int plotId) { return CCDataTools::getWorldMapPlotById(plotId); }
int64_t uses() { return G::s_worldCityPlayerInfo.plotUses; }
int64_t vipUses() {
    constexpr int64_t byLevel[] = {2, 3, 4, 5, 6, 8, 10, 12, 16, 25, 50};
    const size_t level = G::charInfo.vipLevel;
    return level < std::size(byLevel) ? byLevel[level] : 0;
}
int64_t mostUses(int plotId, bool withGold) {
    const int64_t price = record(plotId).number(withGold ? "costGold" : "costFood");
    const int64_t limit = std::min(usesLeft(), FreeUses + vipUses());
    int64_t count = 0, goldLeft = gold(), foodLeft = food();
    for (; count < limit; ++count) {
        goldLeft -= feeAfter(uses() + count);
        (withGold ? goldLeft : foodLeft) -= price;
        if (goldLeft < 0 || foodLeft < 0) break;
    }
    return std::min(count, limit);
}
int strongerRunning(int plotId) { return firstRunning(gradesOf(plotId).stronger); }
int weakerRunning(int plotId) { return firstRunning(gradesOf(plotId).weaker); }
bool areOfOneFamily(int plotId, int otherId) {
    const PlotGrades grades = gradesOf(plotId);
    return plotId == otherId ||
           (otherId && std::ranges::count(grades.stronger, otherId) + std::ranges::count(grades.weaker, otherId) > 0);
}
bool isHarvested(uint32_t cityId) {
    return std::ranges::any_of(G::s_worldCityPlotlist.plots, [cityId](const auto& plot) {
        return plot.plotId == Harvest && plot.targetCityId == cityId && plot.endTime > CCDataUitls::serverTime();
    });
}

}  // namespace WarFight::Plots
