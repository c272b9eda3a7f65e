#include "state/CityBattleDraft.h"

#include <algorithm>

#include "config/lookups/battleMaps.h"
#include "state/city_battle.h"
#include "state/GlobelValue.h"

bool canDraftInCityBattle() {
    const Protocol::Player* player = G::s_cityBattleFormation.own();
    if (!player) return false;
    const bool isFirst = player->side == 1;
    const std::string tile = std::to_string(player->x) + "," + std::to_string(player->y);
    const auto camp = CCDataTools::getCityBattleHomes(isFirst);
    if (tile == (isFirst ? "0,5" : "27,10") || std::ranges::count(camp, tile)) return true;
    return std::ranges::any_of(CCDataTools::getCityBattleGates(), [&](const CCXMLData& gate) {
        const auto health = G::s_cityBattleHealth.find(gate.number("id"));
        return gate.text("TextValue") == tile && (gate.number("type") == 1) == isFirst &&
               health != G::s_cityBattleHealth.end() && health->second > 0;
    });
}
