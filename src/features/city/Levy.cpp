#include "features/city/Levy.h"

#include <algorithm>
#include <cmath>

#include "config/lookups/entries.h"
#include "net/Handlers.h"
#include "state/city.h"
#include "state/income_finder.h"
#include "state/world.h"

namespace G = GlobelValue;

// The server counts in the same steps and with the same precision.
double Levy::income() {
    constexpr int festivalKind = 0, leviesPower = 4;
    const auto& city = G::collectionInfo;
    double silver = float(2 * G::buildingLevel(0)) + float(city.stat1);
    silver += double(city.stat1) * city.stat1 / 400;
    silver = silver * 10 + 150;
    silver *= 1 + 0.005f * float(city.stat4);
    silver *= 1 + 0.007f * float(city.stat3);
    silver *= float(city.stat0) / 250 + 0.6f;
    silver *= std::trunc((1 + city.stat2 * 0.0004 + G::worldAreaInfo.yield / 3000) * 20000) / 20000;
    silver = G::s_getFestivalAddValue(festivalKind, int32_t(std::clamp(silver, 0., 2e9)));
    silver *= 1 + CCDataTools::getExPowerByConfig(leviesPower) / 100;
    silver = std::trunc(silver * double(float(city.stat6) / 700));
    return silver * (1 + city.factor2) * (1 + city.factor1);
}

static bool s_isAccepted = false;
bool Levy::isEventAccepted() { return s_isAccepted; }

static void event_select(const uint8_t& result) {
    constexpr int32_t support = 5, oneLevyMore = 9;
    s_isAccepted = result == 0;
    if (!s_isAccepted) return;
    auto& city = G::collectionInfo;
    for (size_t i = 0; i < std::size(G::collectionRewards); i += 2) {
        const int32_t type = G::collectionRewards[i], value = G::collectionRewards[i + 1];
        if (type == support) city.stat0 = uint8_t(std::clamp(city.stat0 + value, 0, 100));
        if (type == oneLevyMore) --city.leviesUsed;
    }
}
static const Handlers levyEvents{take<event_select>(S_2_C_EVENT_SELECT)};
