// The battle between servers.
#include "state/cross_server.h"

#include <utility>

#include "config/game_str.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "state/chat.h"
#include "state/isPlayer.h"

using namespace Protocol;

namespace {

// Limits the indexes into `G::s_csMapCells`. The highest cell accepted is x 11, y 11 on map 7.
bool isOnBattleMaps(int mapId, int x, int y) { return mapId < 8 && x < 12 && y < 12; }
// Skill ids count from 1, so skill 3 is held at index 2. Ids outside the list are ignored, which
// includes every id as long as the list is empty. `cross_server_battle_attend` gives it its size.
void setBattleSkill(size_t skillId, bool isOwned) {
    if (skillId >= 1 && skillId <= G::cs_curSkills.size()) G::cs_curSkills[skillId - 1] = isOwned;
}

void cross_server_battle_update_player_response(const Packet_S2C_CrossServerBattleUpdatePlayerResponse& position) {
    // A position without a map or outside the maps is dropped, and the last valid one stays.
    if (position.toMapId > 0 && isOnBattleMaps(position.toMapId, position.toX, position.toY))
        G::s_csUpdatePlayerResponse = position;
}
void cross_server_battle_move_response(const Packet_S2C_CrossServerBattleMoveResponse& response) {
    CoolDown& rest = G::cs_battleMoveCDTimes;
    // A status of 0 gives 2 seconds of rest, 1 and 2 give 5 seconds. A higher status repeats the
    // previous duration.
    rest.start(response.fightStatus == 0 ? 2 : response.fightStatus <= 2 ? 5 : rest.value);
}
void cross_server_battle_fight_notice(const Packet_S2C_CrossServerBattleFightNotice& fight) {
    // The player may be the attacker or the defender, so both names are checked. Fights between
    // others aren't stored.
    for (const Text<36>& name : {fight.attackerName, fight.defenserName}) {
        if (!isPlayer(name)) continue;
        // Removing the oldest report first limits the list to six.
        if (G::s_csMyBattlesReport.size() > 5) G::s_csMyBattlesReport.pop_front();
        G::s_csMyBattlesReport.push_back(fight);
    }
    if (isPlayer(fight.defenserName) && fight.fightResult == fight.AttackerWon) G::s_csCurInfoTaskAniCountryId = 0;
}
void cross_server_battle_update_city(const Packet_S2C_CrossServerBattleUpdateCity& city) {
    // Stores the new owner and returns the old one in a single step. The comparison below needs
    // both.
    const int32_t owner = std::exchange(G::s_csMapIdAndBelongToCountryId[city.mapId], city.updaterCountryId);
    const bool isTaken = owner != city.updaterCountryId;
    // An ordinary attack must not replace the news of a conquest before the map has shown it.
    if (isTaken || !G::s_csIsCityChangeMaster) G::s_csUpdateCity = city;
    if (isTaken) G::s_csIsCityChangeMaster = 1;
    // The old value is needed to recognize the player's own attack: a drop of exactly 20, such as
    // from 100 to 80, in an update that carries his name. A drop from 100 to 70 doesn't count.
    const int64_t before = std::exchange(G::s_csCityLifeNumMap[city.mapId], int32_t(city.defenseVolumn));
    if (before - city.defenseVolumn == 20 && isPlayer(city.updaterName)) G::s_csIsSelfAttackCityCamp = 1;
}
void cross_server_battle_contry_credit(const Packet_S2C_CrossServerBattleCountryCredit& message) {
    // Credit of other countries is ignored, as only the player's own is held here.
    if (message.countryId == G::charInfo.country) G::s_csSelfCountryCredit = int32_t(message.credit);
}

// Opens the transfer of the battlefield. All cells are emptied, so this must come before the
// messages with cells, which `cross_server_battle_field_cell` then adds to the map. Defence and
// owner of each map are set here.
void cross_server_battle_field_begin(const Packet_S2C_CrossServerBattleFieldBegin& field) {
    for (auto& map : G::s_csMapCells)
        for (auto& column : map) std::ranges::fill(column, Cell{});
    for (const auto& map : field.maps) {
        G::s_csCityLifeNumMap[map.mapId] = int32_t(map.defenseVolumn);
        G::s_csMapIdAndBelongToCountryId[map.mapId] = map.countryId;
    }
}
void cross_server_battle_field_cell(const Packet_S2C_CrossServerBattleFieldCell& message) {
    // Each cell carries its own position, so the cells may come in any order and in several
    // messages. Cells outside the maps are skipped.
    for (const Cell& cell : message.cells)
        if (isOnBattleMaps(cell.mapId, cell.x, cell.y)) G::s_csMapCells[cell.mapId][cell.x][cell.y] = cell;
}

// Store the player's skills here, because the map's screen may have closed before the message arrives.
void cross_server_battle_purchase_skill_response(const Packet_S2C_CrossServerBattlePurchaseSkillResponse& response) {
    if (response.ret == 0) setBattleSkill(response.skillId, true);
}
void cross_server_battle_skill_reward(const Packet_S2C_CrossServerBattleSkillReward& reward) {
    setBattleSkill(reward.skillId, true);
}
void cross_server_battle_skill_response(const Packet_S2C_CrossServerBattleUseSkillResponse& response) {
    if (response.ret != 0) return;
    // Using a skill consumes it, so it is no longer owned, and the army must rest for 5 seconds. A
    // refused use changes neither.
    setBattleSkill(response.skillId, false);
    G::cs_battleMoveCDTimes.start(5);
}

void cross_server_battle_inspire_response(const Packet_S2C_CrossServerBattleInspireResponse& response) {
    // This flag is true if the inspiration failed, not if it succeeded.
    G::s_csInspireRet = response.res != 0;
    if (response.res != 0) return;
    // The levels are written into the stored answer to the attendance, which thus holds the
    // current levels and not just those at entry.
    G::s_csAttendResponse.attackLevel = response.attackLevel;
    G::s_csAttendResponse.defenceLevel = response.defenseLevel;
}
void cross_Server_Battle_Tasks(const Packet_S2C_CrossServerBattleTasks& message) {
    // Only the fourth task is watched. A shorter list leaves the flag as it was.
    if (message.tasks.size() >= 4) G::s_isInfoTaskComplete = message.tasks[3].percent == 100;
}

// The message's content isn't read. Its arrival announces the battle in the chat and sets the flag
// that `cross_server_battle_result` clears.
void cross_server_battle_start(uint32_t, Rorize::Buffer&) {
    CCDataUitls::addSystemChatMsg(game_str("cs.battle.text59"));
    G::s_isCrossServerBattle = true;
}
void cross_server_battle_result(const Packet_S2C_CrossServerBattleResult& message) {
    // The result is taken only from the entry of the player's country. Without such an entry the
    // previous result stays, but the battle ends all the same.
    for (const CountryResult& country : message.results)
        if (country.countryId == G::charInfo.country) G::s_csResult = country.result;
    G::s_isCrossServerBattle = false;
}

void cross_server_battle_attend(const Packet_S2C_CrossServerBattleAttendResponse& response) {
    // If the battle's map isn't open yet, clear the mark of an earlier position. Otherwise `CSBattleEnterScene` would
    // use that position instead of the one in this response.
    if (!G::s_isInCSBattle) G::s2c_msg[S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE] = false;
    G::s_csAttendResponse = response;
    G::s_csSelfCountryCredit = int32_t(response.countryCredit);
    // Gives the list its five places and forgets skills from an earlier battle. It must happen
    // before the loop below, which writes by index, and before `setBattleSkill` can have any
    // effect.
    G::cs_curSkills.assign(5, false);
    // The response lists the ids of the owned skills. With 1 and 4, the indexes 0 and 3 become
    // true, and ids outside 1 to 5 are skipped.
    for (const uint8_t skill : response.skills)
        if (skill >= 1 && skill <= 5) G::cs_curSkills[skill - 1u] = true;
}

// Functions registered with `keep` find their message already stored. Those with `take` decide
// themselves what to store, which lets them reject a position outside the maps or hold back an
// ordinary attack behind a conquest.
const Handlers NAMELESS{
    inTurn<&G::s_isInCSBattle>(
        take<cross_server_battle_update_player_response>(S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE)),
    inTurn<&G::s_isInCSBattle>(
        keep<&G::cs_battleMoveResponse, cross_server_battle_move_response>(S_2_C_CROSS_SERVER_BATTLE_MOVE_RESPONSE)),
    inTurn<&G::s_isInCSBattle>(keep<&G::s_csUseSkillResponse, cross_server_battle_skill_response>(
        S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE)),
    keep<&G::s_csFightNotice, cross_server_battle_fight_notice>(S_2_C_CROSS_SERVER_BATTLE_FIGHT_NOTICE),
    take<cross_server_battle_update_city>(S_2_C_CROSS_SERVER_BATTLE_UPDATE_CITY),
    keep<&G::s_csContinuousBeat>(S_2_C_CROSS_SERVER_BATTLE_CONTINUOUS_BEAT),
    keep<&G::s_csTerminateContinuousBeat>(S_2_C_CROSS_SERVER_BATTLE_TERMINATE_CONTINUOUS_BEAT),
    take<cross_server_battle_result>(S_2_C_CROSS_SERVER_BATTLE_RESULT),
    keep<&G::s_csPurchaseSkillResponse, cross_server_battle_purchase_skill_response>(
        S_2_C_CROSS_SERVER_BATTLE_PURCHASE_SKILL_RESPONSE),
    keep<&G::s_csBattleReward>(S_2_C_CROSS_SERVER_BATTLE_REWARD),
    takeBytes<cross_server_battle_start>(S_2_C_CROSS_SERVER_BATTLE_START),
    take<cross_server_battle_inspire_response>(S_2_C_CROSS_SERVER_BATTLE_INSPIRE_RESPONSE),
    keep<&G::s_csSkillReward, cross_server_battle_skill_reward>(S_2_C_CROSS_SERVER_BATTLE_SKILL_REWARD),
    take<cross_server_battle_contry_credit>(S_2_C_CROSS_SERVER_BATTLE_COUNTRY_CREDIT),
    keep<&G::s_csFieldBegin, cross_server_battle_field_begin>(S_2_C_CROSS_SERVER_BATTLE_FIELD_BEGIN),
    take<cross_server_battle_field_cell>(S_2_C_CROSS_SERVER_BATTLE_FIELD_CELL),
    keep<&G::s_csRankResponse>(S_2_C_CROSS_SERVER_BATTLE_RANK_RESPONSE),
    keep<&G::s_csBurnNotice>(S_2_C_CROSS_SERVER_BATTLE_BURN_NOTICE),
    keep<&G::s_csFinalReward>(S_2_C_CROSS_SERVER_BATTLE_FINAL_REWARD),
    keep<&G::s_csTask, cross_Server_Battle_Tasks>(S_2_C_CROSS_SERVER_BATTLE_TASKS),
    keep<&G::taskRewardResponse>(S_2_C_CROSS_SERVER_BATTLE_TAKE_TASK_REWARD_RESPONSE),
    mark(S_2_C_CROSS_SERVER_BATTLE_FIELD),
    mark(S_2_C_CROSS_SERVER_BATTLE_MASTER_CHANGE, S_2_C_CROSS_SERVER_BATTLE_PLAYER_LEAVE),
    mark(S_2_C_CROSS_SERVER_BATTLE_SOLDIER_NUMBER),
    mark(S_2_C_CROSS_SERVER_BATTLE_FIELD_END, S_2_C_CROSS_SERVER_BATTLE_INQUIRE_RESPONSE),
    mark(S_2_C_CROSS_SERVER_BATTLE_ERROR_MESSAGE),
    take<cross_server_battle_attend>(S_2_C_CROSS_SERVER_BATTLE_ATTEND_RESPONSE),
};
const Until NAMELESS(AnotherRole, G::s_csAttendResponse);

}  // namespace

// These outlast a new login of the same role, so the reports and the rest of a battle under way
// aren't lost with the connection.
const Until NAMELESS(AnotherRole, G::s_csMyBattlesReport, G::s_isCrossServerBattle, G::s_isInfoTaskComplete,
                     G::s_csCurInfoTaskAniCountryId, G::s_csResult, G::cs_battleMoveCDTimes, G::s_isStartCSBattleHangUp,
                     G::s_selectBuySkill, G::s_selectCountry, G::s_selectMidCountry);
