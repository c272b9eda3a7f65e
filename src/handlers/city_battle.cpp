/*
 * Keeps the state of the city battle in `G` up to date, from the waiting list through the fight to
 * its result. Changes to the waiting list end in `waitListChanged`, which starts or stops the
 * countdown. When a formation arrives, the battle is running: later messages then change its
 * players, gates, camps and the items held. Moves, assaults and fights share one `rest` timer, so
 * the handlers that start it must respect each other's durations. The table at the end binds the
 * functions to message ids, and the `Until` entries tell how long the state lasts.
 */
#include "state/city_battle.h"

#include <algorithm>
#include <utility>

#include "config/lookups/battleMaps.h"
#include "config/lookups/entries.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/server.h"
#include "net/send.h"
#include "state/income_finder.h"
#include "state/isPlayer.h"

using namespace Protocol;

// Compares the id together with the server, so players with the same id on different servers stay
// apart. Returns `end()` if nobody matches, and callers must check for that before they use the
// result.
static auto findPlayer(auto& players, uint64_t id, const std::string& server) {
    return std::ranges::find_if(players, [&](const auto& one) { return one.id == id && one.serverId.str() == server; });
}

// Starts the countdown of ten seconds to the battle if the number of waiting players is even and at least ten.
// Otherwise stops it.
static void waitListChanged() {
    const size_t count = G::s_cityBattleWaitPlayerList.players.size();
    // With 10 players the countdown starts, an eleventh stops it, and a twelfth starts it again
    // from ten seconds.
    const bool isReady = count >= 10 && count % 2 == 0;
    G::s_cityBattleMoveCDTimes.beginning.start(isReady ? 10 : 0);
}
// Starts the wait of 60 seconds until the next booking and empties the waiting list. The list must
// be cleared before `waitListChanged` is called, which then counts zero players and stops the
// countdown.
void Protocol::leaveCityBattleWaitList() {
    auto& status = G::s_cityDefenseBattleStatus;
    status.times[status.UntilNextBooking].start(60);
    G::s_cityBattleWaitPlayerList.players.clear();
    waitListChanged();
}

namespace {

void city_defense_battle_field(const Packet_S2C_CityDefenseBattleField& field) {
    // Both maps are emptied first, because gates and robbers of an earlier field would otherwise
    // remain beside the new ones.
    G::s_cityBattleHealth.clear();
    for (const auto& gate : field.gates) G::s_cityBattleHealth[gate.id] = int32_t(gate.health);
    G::s_cityBattleIsRobberAlive.clear();
    // Robbers are stored under the `TextValue` of their configuration entry, not under their id.
    // `city_defense_battle_robber_status` must use the same key to reach these entries.
    for (const auto& robber : field.robbers)
        G::s_cityBattleIsRobberAlive[CCDataTools::getCityBattleRobbersById(robber.id).text("TextValue")] =
            robber.isAlive == 1;
    G::s_cityBattleField = field;
}
// The health of a gate is held twice, in the field's list of gates and in `G::s_cityBattleHealth`.
// Both must change together, or readers of the two would see different values.
void city_defense_battle_gate_updated(const Packet_S2C_CityDefenseBattleGateUpdated& message) {
    for (auto& gate : G::s_cityBattleField.gates)
        if (gate.id == message.gateId) gate.health = message.health;
    G::s_cityBattleGateUpdate = message;
    G::s_cityBattleHealth[int32_t(message.gateId)] = int32_t(message.health);
}
void city_defense_battle_formation(const Packet_S2C_CityDefenseBattleFormation& formation) {
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    // This compares with the previous formation, so it must run before the assignment below. A
    // formation sent again for the same battle keeps the player's fight reports and the hang-up
    // flag.
    if (formation.battleId != G::s_cityBattleFormation.battleId) {
        G::s_cityBattleMyBattles.clear();
        G::s_isStartCityBattleHangUp = false;  // still set if the connection broke before the previous battle ended
    }
    G::s_cityBattleFormation = formation;
    // The player's entry in the waiting list may still lack his id. Take it from the battle's list.
    auto& waiting = G::s_cityBattleWaitPlayerList.players;
    const auto he = std::ranges::find_if(waiting, &Packet_S2C_CityDefenseBattleWaitList::Waiting::isOwn);
    // Without the id, `findPlayer` could not match this entry when a notice says that he has quit.
    // `own` is null if the formation doesn't contain the player.
    if (const Player* own = formation.own(); own && he != waiting.end()) he->id = own->id;
    // A new formation also ends any rest left over from earlier moves or fights.
    G::s_cityBattleMoveCDTimes.rest = {};
}
void city_defense_battle_player_moved(const Packet_S2C_CityDefenseBattlePlayerMoved& message) {
    auto& players = G::s_cityBattleFormation.players;
    const auto mover = findPlayer(players, message.playerId, message.serverId.str());
    // A move of somebody who isn't in the formation is dropped.
    if (mover == players.end()) return;
    mover->x = uint8_t(message.x);
    mover->y = uint8_t(message.y);
}

void alliance_credit_updated(const Packet_S2C_CityDefenseBattleAllianceCreditUpdated& message) {
    // Side 1 has index 0, and any other side has index 1. `city_defense_battle_camp_updated` uses
    // the same order for the health of the camps.
    G::s_cityBattleField.allianceCredit[message.side == 1 ? 0 : 1] = message.credit;
}
void credit_coin_updated(const Packet_S2C_CityDefenseBattleCreditCoinUpdated& message) {
    G::s_cityBattleField.credit = message.credit;
    G::s_cityBattleField.coins = message.coins;
    G::s_cityCoinUpdated = message;
    G::s_cityBattleField.coinsCounted.at = Arrived::now();
}
void challenge_num(const Packet_S2C_CityDefenseBattleChallengeNum&) { G::s_findInfoState[G::Findable::CityBattle] = 1; }

// The status itself has already been stored by `keep`. If it says that a battle is running, the
// client asks to enter it again.
void city_defense_battle_status(const Packet_S2C_CityDefenseBattleStatus& status) {
    if (status.state == status.InBattle) send(Packet_C2S_CityDefenseBattleReEnter());
}

void city_defense_battle_wait_list(const Packet_S2C_CityDefenseBattleWaitList& list) {
    auto& players = (G::s_cityBattleWaitPlayerList = list).players;
    // The list may come without the player himself. He is added with the id 0, which
    // `city_defense_battle_formation` replaces once it knows the real one.
    if (std::ranges::none_of(players, &Packet_S2C_CityDefenseBattleWaitList::Waiting::isOwn))
        players.push_back({0, G::localServerId.serverName, G::accinfo.roleName});
    waitListChanged();
}
void city_defense_battle_player_attend_notice(const Packet_S2C_CityDefenseBattlePlayerAttendNotice& notice) {
    auto& players = G::s_cityBattleWaitPlayerList.players;
    // Compares name and server instead of the id, because the player's own entry may still have
    // the id 0. A comparison by id would then add him twice.
    const auto isHe = [&](const auto& one) { return one.name == notice.name && one.serverId == notice.serverId; };
    if (std::ranges::none_of(players, isHe)) players.push_back({notice.playerId, notice.serverId, notice.name});
    waitListChanged();
}
void city_defense_battle_player_quit_notice(const Packet_S2C_CityDefenseBattlePlayerQuitNotice& notice) {
    auto& players = G::s_cityBattleWaitPlayerList.players;
    if (const auto he = findPlayer(players, notice.playerId, notice.serverId.str()); he != players.end())
        players.erase(he);
    waitListChanged();
}
// The content of the answer isn't read. Its arrival is enough to leave the list.
void city_defense_battle_player_quit_response(uint32_t, Rorize::Buffer&) { leaveCityBattleWaitList(); }

// Seconds for which the player's army must rest. After a move or an assault, they depend on the level of its soldiers.
using Rests = std::array<uint32_t, 5>;
// The index is the level minus one: soldiers of level 4 rest 1 second after a move and 3 seconds
// after an assault.
constexpr Rests afterMove{2, 2, 2, 1, 1}, afterAssault{5, 5, 4, 3, 2};
constexpr uint32_t afterFight = 5;
// Starts the rest for the level of the player's soldiers. If the player isn't in the formation, or
// his level is outside 1 to 5, the previous duration is used again.
void restFor(const Rests& rests) {
    const Player* own = G::s_cityBattleFormation.own();
    const bool isKnown = own && own->soldierLevel >= 1 && own->soldierLevel <= rests.size();
    CoolDown& rest = G::s_cityBattleMoveCDTimes.rest;
    rest.start(isKnown ? rests[own->soldierLevel - 1u] : rest.value);
}
void city_defense_battle_move_response(const Packet_S2C_CityDefenseBattleMoveResponse& response) {
    G::s_cityBattleMoveResponse = response;
    // If the army still rests after a fight, this answer must not shorten that rest.
    CoolDown& rest = G::s_cityBattleMoveCDTimes.rest;
    // This must be worked out before `restFor` restarts the timer, because `left()` would then
    // describe the new rest. The flag is reset in either case, so one fight affects only one
    // answer, and it counts only while the rest is still running.
    const bool hasFought = std::exchange(G::s_cityBattleFightNeedCoolDown5S, 0) && rest.left() > 0;
    restFor(afterMove);
    // The five seconds start anew here. They don't continue from what was left.
    if (hasFought) rest.start(afterFight);
}
void city_defense_battle_move_to_gate_response(const Packet_S2C_CityDefenseBattleMoveToGateResponse&) {
    restFor(afterAssault);
}
void city_defense_battle_move_to_enemy_camp_response(
    const Packet_S2C_CityDefenseBattleMoveToEnemyCampResponse& response) {
    G::s_cityBattleMoveCampRes = response;
    restFor(afterAssault);
}
void city_defense_battle_move_to_robber_response(const Packet_S2C_CityDefenseBattleMoveToRobberResponse& response) {
    // Unlike the assaults on gates and camps above, this one checks the result, so a refused
    // assault costs no rest.
    if (response.result == 0) restFor(afterAssault);
}
void city_defense_battle_fight_result(const Packet_S2C_CityDefenseBattleFightResult& fight) {
    CoolDown& rest = G::s_cityBattleMoveCDTimes.rest;
    // Only 0 and 1 tell the player's part in the fight. Any other value leaves the flag and the
    // duration as they were, and the timer below starts again with the previous duration.
    if (fight.isAttacker <= 1) {
        // An attacker rests whatever the outcome, a defender only if the attacker won. A
        // successful defender gets a duration of 0 and no flag, so his next move gets just the
        // usual rest.
        const bool rests = fight.isAttacker || fight.outcome == fight.AttackerWon;
        G::s_cityBattleFightNeedCoolDown5S = rests;
        rest.value = rests ? afterFight : 0;
    }
    rest.start(rest.value);
    G::s_cityBattleFightRes = fight;
    // The oldest report is removed before the new one is added, so at most six are held.
    if (G::s_cityBattleMyBattles.size() > 5) G::s_cityBattleMyBattles.pop_front();
    G::s_cityBattleMyBattles.push_back(fight);
}
void city_defense_battle_camp_updated(const Packet_S2C_CityDefenseBattleCampUpdated& message) {
    G::s_cityBattleField.campHealth[message.side == 1 ? 0 : 1] = message.health;
}
void city_defense_battle_robber_status(const Packet_S2C_CityDefenseBattleRobberStatus& status) {
    // An id without a configuration entry is skipped. Otherwise the map would get an entry for a
    // robber that doesn't exist.
    if (const CCXMLData robber = CCDataTools::getCityBattleRobbersById(int(status.robberId)))
        G::s_cityBattleIsRobberAlive[robber.text("TextValue")] = status.isAlive == 1;
}
void city_defense_battle_shape_changed(const Packet_S2C_CityDefenseBattleShapeChanged& message) {
    auto& players = G::s_cityBattleFormation.players;
    const auto he = findPlayer(players, message.playerId, message.serverId.str());
    // `restFor` chooses the duration by `soldierLevel`, so this change matters for more than the
    // display.
    if (he != players.end()) he->soldierLevel = message.soldierLevel;
}

void city_defense_battle_buy_equip_res(const Packet_S2C_CityDefenseBattleBuyEquipRes& response) {
    auto& held = G::s_cityBattleField.items;
    // At most four items are held. A further one is not added, even if the server reports success.
    if (response.result == 0 && held.size() < 4) held.push_back(response.itemId);
}
// Replaces the item in its own slot by the one named in `nextId`, so the order of the items stays
// the same. The response carries the id of the item before the upgrade. Nothing changes if the
// item isn't held or has no successor.
void city_defense_battle_upgrade_equip_res(const Packet_S2C_CityDefenseBattleUpgradeEquipRes& response) {
    auto& held = G::s_cityBattleField.items;
    const auto slot = std::ranges::find(held, response.itemId);
    const int next = CCDataTools::getCityBattleItem(response.itemId).number("nextId");
    if (response.result == 0 && slot != held.end() && next > 0) *slot = uint8_t(next);
}
void city_defense_battle_sell_equip_res(const Packet_S2C_CityDefenseBattleSellEquipRes& response) {
    auto& held = G::s_cityBattleField.items;
    const auto slot = std::ranges::find(held, response.itemId);
    // Erases only the first match, so a second copy of the same item remains.
    if (response.result == 0 && slot != held.end()) held.erase(slot);
}
void city_defense_battle_inspire_response(const Packet_S2C_CityDefenseBattleInspireResponse& response) {
    // The answer is stored even if it is a refusal. The levels in the field change only on
    // success.
    cityBattleInspired = response;
    if (response.result != 0) return;
    G::s_cityBattleField.coinInspireLevel = response.coinLevel;
    G::s_cityBattleField.goldInspireLevel = response.goldLevel;
}
void city_defense_battle_situation(const Packet_S2C_CityDefenseBattleSituation& situation) {
    auto& players = (G::s_cityBattleSituationInfo = situation).players;
    // Only the first 20 players are kept, in the order in which the server sent them.
    if (players.size() > 20) players.resize(20);
}
// Ends the battle: the state returns to `Open` and the challenge is counted. The waiting list is
// cleared directly and not through `leaveCityBattleWaitList`, so no wait until the next booking
// begins.
void city_defense_battle_final_result(const Packet_S2C_CityDefenseBattleFinalResult&) {
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::Open;
    ++G::s_cityBattleChallengeNum.count;
    G::s_cityBattleWaitPlayerList.players.clear();
    G::s_isFirstInGame = true;
}

void city_defense_battle_take_reward_res(const Packet_S2C_CityDefenseBattleTakeRewardRes& reward) {
    // The reward is reset only if it was granted. After a refusal it stays available.
    if (reward.result == 0) G::charInfo.battleReward = 0;
}

// With `keep`, the message is already in its variable when the function runs, which then does only
// the remaining work. Functions under `take` must store whatever is needed later themselves.
const Handlers NAMELESS{
    take<city_defense_battle_wait_list>(S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST),
    take<city_defense_battle_player_attend_notice>(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_ATTEND_NOTICE),
    take<city_defense_battle_player_quit_notice>(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_QUIT_NOTICE),
    take<city_defense_battle_move_response>(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE),
    keep<&G::s_cityBattleMoveToGateRes, city_defense_battle_move_to_gate_response>(
        S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_GATE_RESPONSE),
    take<city_defense_battle_move_to_enemy_camp_response>(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP_RESPONSE),
    keep<&G::s_cityBattleFightRobberRes, city_defense_battle_move_to_robber_response>(
        S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER_RESPONSE),
    take<city_defense_battle_shape_changed>(S_2_C_CITY_DEFENSE_BATTLE_SHAPE_CHANGED),
    take<city_defense_battle_buy_equip_res>(S_2_C_CITY_DEFENSE_BATTLE_BUY_EQUIP_RES),
    take<city_defense_battle_upgrade_equip_res>(S_2_C_CITY_DEFENSE_BATTLE_UPGRADE_EQUIP_RES),
    take<city_defense_battle_sell_equip_res>(S_2_C_CITY_DEFENSE_BATTLE_SELL_EQUIP_RES),
    take<city_defense_battle_inspire_response>(S_2_C_CITY_DEFENSE_BATTLE_INSPIRE_RESPONSE),
    take<city_defense_battle_situation>(S_2_C_CITY_DEFENSE_BATTLE_SITUATION),
    keep<&G::s_cityBattleResult, city_defense_battle_final_result>(S_2_C_CITY_DEFENSE_BATTLE_FINAL_RESULT),
    inTurn<&G::s_cityBattleIsIn>(take<city_defense_battle_fight_result>(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT)),
    inTurn<&G::s_cityBattleIsIn>(take<city_defense_battle_camp_updated>(S_2_C_CITY_DEFENSE_BATTLE_CAMP_UPDATED)),
    inTurn<&G::s_cityBattleIsIn>(
        keep<&G::s_cityBattleRobberStatus, city_defense_battle_robber_status>(S_2_C_CITY_DEFENSE_BATTLE_ROBBER_STATUS)),
    takeBytes<city_defense_battle_player_quit_response>(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_QUIT_RESPONSE),
    mark(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_ATTEND_RESPONSE),
    mark(S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE),
    keep<&G::s_cityDefenseBattleSignupStatus>(S_2_C_CITY_DEFENSE_BATTLE_SIGNUP_STATUS),
    keep<&G::s_cityDefenseBattleDrawRewardOnce>(S_2_C_CITY_DEFENSE_BATTLE_DRAW_REWARD_ONCE),
    keep<&G::s_cityDefenseBattleState>(S_2_C_CITY_DEFENSE_BATTLE_STATE),
    keep<&G::s_cityDefenseBattleNameChange>(S_2_C_CITY_DEFENSE_BATTLE_NAME_CHANGE),
    keep<&G::s_cityBattleReturnCampRes>(S_2_C_CITY_DEFENSE_BATTLE_RETURN_CAMP_RES),
    keep<&G::s_winningStreak>(S_2_C_CITY_DEFENSE_BATTLE_WINNING_STREAK),
    keep<&G::s_endWinningStreak>(S_2_C_CITY_DEFENSE_BATTLE_END_WINNING_STREAK),
    keep<&G::s_cityBattleChangeShapeRes>(S_2_C_CITY_DEFENSE_BATTLE_CHANGE_SHAPE_RES),
    keep<&G::s_cityBattleChangeRewardRes>(S_2_C_CITY_DEFENSE_BATTLE_CHANGE_REWARD_RES),
    keep<&G::s_cityBattleShowCredit>(S_2_C_CITY_DEFENSE_BATTLE_SHOW_CREDIT),
    keep<&G::s_cityBattleResourceRes>(S_2_C_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE_RES),
    keep<&G::s_cityBattleExEtchSuc>(S_2_C_CITY_DEFENSE_BATTLE_EXCHANGE_ETCHED_RES),
    take<city_defense_battle_formation>(S_2_C_CITY_DEFENSE_BATTLE_FORMATION),
    inTurn<&G::s_cityBattleIsIn>(take<city_defense_battle_player_moved>(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED)),
    inTurn<&G::s_cityBattleIsIn>(take<city_defense_battle_gate_updated>(S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED)),
    take<city_defense_battle_field>(S_2_C_CITY_DEFENSE_BATTLE_FIELD),
    keep<&G::s_cityDefenseBattleStatus, city_defense_battle_status>(S_2_C_CITY_DEFENSE_BATTLE_STATUS),
    keep<&G::s_cityBattleTotalRank>(S_2_C_CITY_DEFENSE_BATTLE_TOTAL_CREDIT_RANK),
    unmarked(take<credit_coin_updated>(S_2_C_CITY_DEFENSE_BATTLE_CREDIT_COIN_UPDATED)),
    unmarked(take<alliance_credit_updated>(S_2_C_CITY_DEFENSE_BATTLE_ALLIANCE_CREDIT_UPDATED)),
    keep<&G::s_cityBattleWeekRank>(S_2_C_CITY_DEFENSE_BATTLE_WEEK_CREDIT_RANK),
    unmarked(keep<&G::s_cityBattleChallengeNum, challenge_num>(S_2_C_CITY_DEFENSE_BATTLE_CHALLENGE_NUM)),
    keep<&G::s_cityBattleTakeRewardRes, city_defense_battle_take_reward_res>(S_2_C_CITY_DEFENSE_BATTLE_TAKE_REWARD_RES),
};
const Until NAMELESS(EachLogin, G::s_cityBattleWaitPlayerList, G::m_cityBattleSceneEnterLvl);
// These survive a new login of the same role. That is why `city_defense_battle_formation` compares
// the battle ids and drops the reports of a previous battle itself.
const Until NAMELESS(AnotherRole, G::s_cityBattleMyBattles, G::s_cityBattleFormation, G::s_cityBattleField,
                     G::s_isAutoEnterCityBattle, G::s_isAutoStartCityBattleHangUp, G::s_isStartCityBattleHangUp,
                     G::s_selectWay, G::s_firstBuy);
const Until NAMELESS(NewDay, [] { send(Packet_C2S_CityDefenseBattleLoadChallengeNum()); });

}  // namespace
