#include "features/patrol/Patrol.h"

#include <algorithm>

#include "config/game_str.h"
#include "config/lookups/city.h"
#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/patrol.h"

CCXMLData Patrol::drawn(int position) {
    const auto& info = G::patrolInfo;
    return position == Area       ? CCDataTools::getPatrolAreaInfo(int(info.areaId))
           : position == Location ? CCDataTools::getPatrolLocationInfo(int(info.locationId))
                                  : CCDataTools::getPatrolPersonInfo(int(info.personId));
}

const std::vector<std::string>& Patrol::choices(int position) {
    auto& list = position == Area       ? G::g_patrolAllAreas
                 : position == Location ? G::g_patrolAlllocations
                                        : G::g_patrolAllpersons;
    if (!list.empty()) return list;
    list = position == Area       ? CCDataTools::getPatrolAllArea()
           : position == Location ? CCDataTools::getPatrolAllLocation()
                                  : CCDataTools::getPatrolAllPerson();
    list.insert(list.begin(), game_str("dialog.patrol.autopatrol.text2"));
    return list;
}

Patrol::Prices Patrol::prices() {
    return {G::patrolInfo.paidCost, G::s_getDiscountedValue(Discount::Patrol, 5),
            G::s_getDiscountedValue(Discount::Patrol, 50)};
}
bool Patrol::isForSale() { return G::charInfo.vipLevel > 0; }
int64_t Patrol::left() {
    const int64_t free = std::max(0, G::patrolInfo.freeLeft);
    return free + (isForSale() ? prices().affordable(G::charInfo.gold) : 0);
}
int64_t Patrol::Prices::affordable(int64_t gold) const {
    int64_t count = 0, cost = next;
    for (; cost < cap && step > 0; cost += step, ++count) {
        if (gold < cost) return count;
        gold -= cost;
    }
    cost = std::min(cost, cap);
    return count + (cost > 0 ? gold / cost : 0);
}
int64_t Patrol::Prices::total(int64_t patrols) const {
    int64_t sum = 0, cost = next;
    for (; patrols > 0 && cost < cap && step > 0; cost += step, --patrols) sum += cost;
    return sum + patrols * std::min(cost, cap);
}
