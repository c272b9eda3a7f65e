/*
 * Keeps the picture of the city defence battle up to date. A field message and a formation message
 * set the whole state, and smaller messages then change gates, places, credit and coins within it.
 * Gate health is held twice, in the field and in a map by gate id, and both are written together.
 * A status that says the battle is on asks the server to let the player in again.
 */
#include "net/messages/city_battle.h"

#include <algorithm>

#include "app/Relogin.h"
#include "config/lookups/battleMaps.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/server.h"

using namespace Protocol;
using G = GlobelValue;

Packet_S2C_CityDefenseBattleField G::s_cityBattleField;
Packet_S2C_CityDefenseBattleFormation G::s_cityBattleFormation;
Packet_S2C_CityDefenseBattleGateUpdated G::s_cityBattleGateUpdate;
Packet_S2C_CityDefenseBattleWaitList G::s_cityBattleWaitPlayerList;
Packet_S2C_CityDefenseBattleCreditCoinUpdated G::s_cityCoinUpdated;
Packet_S2C_CityDefenseBattleChallengeNum G::s_cityBattleChallengeNum;
Packet_S2C_CityDefenseBattleTotalCreditRank G::s_cityBattleTotalRank;
Packet_S2C_CityDefenseBattleWeekCreditRank G::s_cityBattleWeekRank;
Packet_S2C_CityDefenseBattleStatus G::s_cityDefenseBattleStatus;

// The name alone does not settle it: a player of the same name from another server is not oneself.
static bool isOwn(const auto& player) {
    return player.name == G::accinfo.roleName && player.serverId.str() == G::localServerId.serverId;
}
// Searches from the end, so if the player is listed twice the later entry counts. Null if he is
// not in the formation; the pointer holds only until the formation is replaced.
const Player* Packet_S2C_CityDefenseBattleFormation::own() const {
    const auto last = std::find_if(players.rbegin(), players.rend(), isOwn<Player>);
    return last == players.rend() ? nullptr : &*last;
}

namespace {

void city_defense_battle_field(const Packet_S2C_CityDefenseBattleField& field) {
    // Emptied first, or gates of the former field that the new one lacks would stay in the map.
    G::s_cityBattleHealth.clear();
    for (const auto& gate : field.gates) G::s_cityBattleHealth[gate.id] = int32_t(gate.health);
    // The key is the robber's text from the configuration, not his id, so readers must look him up
    // by that text.
    G::s_cityBattleIsRobberAlive.clear();
    for (const auto& robber : field.robbers)
        G::s_cityBattleIsRobberAlive[CCDataTools::getCityBattleRobbersById(robber.id).text("TextValue")] =
            robber.isAlive == 1;
    G::s_cityBattleField = field;
    // Place 2 takes the time of arrival, here and when credit and coins change. Places 0 and 1 are
    // set to zero by a new formation.
    G::s_cityBattleMoveCDTimes[2] = int32_t(Arrived::now());
}
void city_defense_battle_gate_updated(const Packet_S2C_CityDefenseBattleGateUpdated& message) {
    // A gate the field does not know changes nothing there, but still gets its entry in the health
    // map below.
    for (auto& gate : G::s_cityBattleField.gates)
        if (gate.id == message.gateId) gate.health = message.health;
    G::s_cityBattleGateUpdate = message;
    G::s_cityBattleHealth[int32_t(message.gateId)] = int32_t(message.health);
}
void city_defense_battle_formation(const Packet_S2C_CityDefenseBattleFormation& formation) {
    // Set directly and not through city_defense_battle_status, which would send another request to
    // enter again.
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    G::s_cityBattleFormation = formation;
    // He may have joined the list without his number.
    auto& waiting = G::s_cityBattleWaitPlayerList.players;
    const auto he = std::ranges::find_if(waiting, [](const auto& one) { return isOwn(one); });
    // Both must be found: the formation supplies the number and the waiting list has the entry
    // that needs it.
    if (const Player* own = formation.own(); own && he != waiting.end()) he->id = own->id;
    G::s_cityBattleMoveCDTimes[0] = G::s_cityBattleMoveCDTimes[1] = 0;
}
void city_defense_battle_player_moved(const Packet_S2C_CityDefenseBattlePlayerMoved& message) {
    // The id is compared together with the server, so an equal id from another server does not
    // move the wrong player.
    const auto isHe = [&](const Player& one) {
        return one.id == message.playerId && one.serverId.str() == message.serverId.str();
    };
    auto& players = G::s_cityBattleFormation.players;
    const auto mover = std::ranges::find_if(players, isHe);
    // A move of someone who is not in the stored formation is dropped; no player is added for it.
    if (mover == players.end()) return;
    mover->x = uint8_t(message.x);
    mover->y = uint8_t(message.y);
}

void alliance_credit_updated(const Packet_S2C_CityDefenseBattleAllianceCreditUpdated& message) {
    // Side 1 goes to slot 0, any other side to slot 1.
    G::s_cityBattleField.allianceCredit[message.side == 1 ? 0 : 1] = message.credit;
}
void credit_coin_updated(const Packet_S2C_CityDefenseBattleCreditCoinUpdated& message) {
    // The field carries credit and coins too, so they are changed there as well; otherwise its
    // readers would see the amounts from the last whole field message.
    G::s_cityBattleField.credit = message.credit;
    G::s_cityBattleField.coins = message.coins;
    G::s_cityCoinUpdated = message;
    G::s_cityBattleMoveCDTimes[2] = int32_t(Arrived::now());
}
void challenge_num(const Packet_S2C_CityDefenseBattleChallengeNum& message) {
    G::s_cityBattleChallengeNum = message;
    G::s_findInfoState[8] = 1;
}

void city_defense_battle_status(const Packet_S2C_CityDefenseBattleStatus& status) {
    G::s_cityDefenseBattleStatus = status;
    // Only a status from the server leads to this request, and it goes out each time one says the
    // battle is on.
    if (status.state == status.InBattle) send(Packet_C2S_CityDefenseBattleReEnter());
}

const Handlers cityBattle{
    take<city_defense_battle_formation>(S_2_C_CITY_DEFENSE_BATTLE_FORMATION),
    inTurn<&G::s_cityBattleIsIn>(take<city_defense_battle_player_moved>(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED)),
    inTurn<&G::s_cityBattleIsIn>(take<city_defense_battle_gate_updated>(S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED)),
    take<city_defense_battle_field>(S_2_C_CITY_DEFENSE_BATTLE_FIELD),
    take<city_defense_battle_status>(S_2_C_CITY_DEFENSE_BATTLE_STATUS),
    unmarked(keep<&G::s_cityBattleTotalRank>(S_2_C_CITY_DEFENSE_BATTLE_TOTAL_CREDIT_RANK)),
    unmarked(take<credit_coin_updated>(S_2_C_CITY_DEFENSE_BATTLE_CREDIT_COIN_UPDATED)),
    unmarked(take<alliance_credit_updated>(S_2_C_CITY_DEFENSE_BATTLE_ALLIANCE_CREDIT_UPDATED)),
    unmarked(keep<&G::s_cityBattleWeekRank>(S_2_C_CITY_DEFENSE_BATTLE_WEEK_CREDIT_RANK)),
    unmarked(take<challenge_num>(S_2_C_CITY_DEFENSE_BATTLE_CHALLENGE_NUM)),
};
// Only the waiting list is emptied; field and formation stay until new messages replace them.
const Relogin forgetWaiting{[] { forget(G::s_cityBattleWaitPlayerList); }};

}  // namespace
