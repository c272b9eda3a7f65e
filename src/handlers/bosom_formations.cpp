/*
 * Keeps the formations of bosom friends in a map by id. The full list rebuilds the map, and a
 * later change updates a single entry.
 */
#include "state/bosom_formations.h"

#include "net/Handlers.h"

using namespace Protocol;

namespace {

void load_all_bosom_friend_battle(const Packet_S2C_LoadAllBosomFriendBattle& message) {
    // Formations that are missing from the new list must not survive from the old one.
    G::s_allBosomFriendBattleMap.clear();
    for (const BosomFriendBattleInfo& formation : message.formations)
        G::s_allBosomFriendBattleMap[int32_t(formation.id)] = formation;
    G::isloadBosomFormationInfo = true;
}
void bosom_friend_battle(const Packet_S2C_BosomFriendBattle& message) {
    // An unknown id creates an entry here, so the id is stored as well as the places.
    BosomFriendBattleInfo& formation = G::s_allBosomFriendBattleMap[int32_t(message.formationId)];
    formation.id = message.formationId;
    formation.places = message.places;
}

const Handlers NAMELESS{
    unmarked(keep<&G::s_allBosomFriendBattle, load_all_bosom_friend_battle>(S_2_C_LOAD_ALL_BOSOM_FRIEND_BATTLE)),
    keep<&G::s_bosomFriendBattle, bosom_friend_battle>(S_2_C_BOSOM_FRIEND_BATTLE),
    keep<&G::s_bosomFriendBindGeneral>(S_2_C_BOSOM_FRIEND_BIND_GENERAL),
    keep<&G::s_bosomFriendBindGeneralNum>(S_2_C_BOSOM_FRIEND_BIND_GENERAL_NUM),
};
const Until NAMELESS(AnotherRole, G::s_allBosomFriendBattleMap, G::isloadBosomFormationInfo);

}  // namespace
