/*
 * Answers questions about the current city battle from its stored messages: which entries are the
 * player's own, what a player is called, and whether he can draft on his tile. A name or an id
 * identifies a player only together with his server.
 */
#include "state/city_battle.h"

#include <algorithm>

#include "config/lookups/battleMaps.h"
#include "state/isPlayer.h"

bool Protocol::Packet_S2C_CityDefenseBattleWaitList::Waiting::isOwn() const { return isPlayer(name, serverId); }
std::string Protocol::Packet_S2C_CityDefenseBattleFormation::nameOf(uint64_t id, const std::string& server) const {
    const auto he =
        std::ranges::find_if(players, [&](const Player& one) { return one.id == id && one.serverId.str() == server; });
    return he == players.end() ? "" : he->name.str();
}
const Protocol::Player* Protocol::Packet_S2C_CityDefenseBattleFormation::own() const {
    // Searches from the back, so the last entry wins if several match the player.
    const auto last = std::find_if(players.rbegin(), players.rend(),
                                   [](const Player& one) { return isPlayer(one.name, one.serverId); });
    return last == players.rend() ? nullptr : &*last;
}

bool canDraftInCityBattle() {
    const Protocol::Player* player = G::s_cityBattleFormation.own();
    if (!player) return false;
    const bool isFirst = player->side == 1;
    const std::string tile = std::to_string(player->x) + "," + std::to_string(player->y);
    const auto camp = CCDataTools::getCityBattleHomes(isFirst);
    if (tile == tileBesideCamp(isFirst) || std::ranges::count(camp, tile)) return true;
    // A gate serves only its own side, type 1 for side 1, and only while its health is above 0. A
    // gate without a stored health doesn't count.
    return std::ranges::any_of(CCDataTools::getCityBattleGates(), [&](const CCXMLData& gate) {
        const auto health = G::s_cityBattleHealth.find(gate.number("id"));
        return gate.text("TextValue") == tile && (gate.number("type") == 1) == isFirst &&
               health != G::s_cityBattleHealth.end() && health->second > 0;
    });
}
