/*
 * Stores what the server tells about offices, salaries, the treasury, state affairs and the
 * military. Long lists arrive as a begin message that empties the list, parts that are appended,
 * and an end message. Several answers also update data that an earlier message has stored, such as
 * the draws left or the salary flag, so that screens needn't load it again.
 */
#include "state/nation_politics.h"

#include <algorithm>

#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/nation.h"
#include "net/send.h"
#include "state/assistant.h"
#include "state/isPlayer.h"
#include "state/multi_battle_room.h"

using namespace Protocol;

namespace {

void majesty_reward_draw(const Packet_S2C_MajestyRewardDraw& drawn) {
    // There are two counters. Index 0 selects the first, and every other index the second.
    G::s_majestyInfo.drawsLeft[drawn.index != 0] = drawn.drawsLeft;
}
void sub_city_reward_draw(const Packet_S2C_SubCityRewardDraw& drawn) { G::s_followerInfo.reward = drawn.left; }
void draw_salary(const uint8_t& result) {
    // Result 0 means success. This marks the stored office, whereas `get_salary` sets
    // `isDrawSalary` and the assistant's flag.
    if (result == 0) G::officialPosition.isDrawn = 1;
}

void get_salary(const uint8_t& result) {
    if (result != 0) return;
    G::assistantInfo.isOfficerSelectDay = 1;
    G::isDrawSalary = true;
}

void geste_to_prestige(const Packet_S2C_GesteToPrestige& exchange) {
    G::charTimeInfo[Packet_S2C_CharTimeInfo::PrestigeExchange].start(exchange.coolDown);
}
// Shares its message type with `inject_funds`, but each has its own pair of globals, so that one
// answer can't overwrite the other.
void largess_players(const TreasuryChange& change) {
    G::largerssRet = change.result;
    G::resourceVal = int32_t(change.value);
}
void inject_funds(const TreasuryChange& change) {
    G::politicsRet = change.result;
    G::politicsResourceVal = int32_t(change.value);
}
// The server sends a value with `Bias` added, so `Bias` + 500 is stored as 500. The order of the
// array gives the affair's number its meaning: 0 is security and 3 is fete. Larger numbers are
// ignored.
void setAffair(size_t affair, double sent) {
    const std::array values{&G::politicsSecurity, &G::politicsWater, &G::politicsCast, &G::politicsFete};
    // Converting a double that doesn't fit into an `int64_t` is undefined behavior. Huge values
    // and infinity fail this comparison and so does NaN, and they are all stored as 0.
    if (affair < values.size())
        *values[affair] = std::abs(sent) < 1e15 ? int64_t(sent - Packet_S2C_LoadAffairs::Bias) : 0;
}
void load_affairs(const Packet_S2C_LoadAffairs& affairs) {
    G::politicsDoubleId = affairs.marked;
    for (size_t i = 0; i < affairs.values.size(); ++i) setAffair(i, affairs.values[i]);
}
void contribute_affairs(const Packet_S2C_ContributeAffairs& done) {
    G::politicsDevoteRet = done.result;
    G::politicsGainFeat = int32_t(done.feat);
    // The result and the feat are stored in any case, but the affair changes only on success, when
    // `value` is its new total in the same biased form.
    if (done.result == 0) setAffair(done.affair, done.value);
}
// Must come before the parts of the list. Without the clearing here, reloading would append the
// officers a second time.
void load_king_officer_info_begin(const Packet_S2C_LoadKingOfficerInfoBegin& own) {
    G::politicsSelfFeat = own.feat;
    G::selfFeatRank = own.rank;
    G::isDrawSalary = own.isDrawn;
    G::officerVec.clear();
}
void load_king_officer_info(const Packet_S2C_LoadKingOfficerInfo& officers) {
    G::officerVec.insert(G::officerVec.end(), officers.begin(), officers.end());
}

void load_military_begin(const Packet_S2C_LoadMilitaryBegin& begin) {
    // Four bytes are packed into one number, the highest first. For example, 0x02010300 gives
    // country 2 with status 1, and country 3 with status 0.
    G::militaryCountry = uint8_t(begin.enemies >> 24);
    G::militaryCountryStatus = uint8_t(begin.enemies >> 16);
    G::militaryCountry1 = uint8_t(begin.enemies >> 8);
    G::militaryCountry1Status = uint8_t(begin.enemies);
    G::superMemberVec.clear();
}
void load_military(const Packet_S2C_LoadMilitary& members) {
    G::superMemberVec.insert(G::superMemberVec.end(), members.begin(), members.end());
    // Sorts again after each part, so the list is in order whenever it is read. Members with equal
    // `officer` values stay in the order of their arrival.
    std::ranges::stable_sort(G::superMemberVec, {}, &SuperMember::officer);
}

// The server sends this message to the dismissed member and to the officer who dismissed him. Only the member has to
// wait before he may enrol again.
void fire_super_member(const Packet_S2C_FireSuperMember& dismissal) {
    // Look the member up by account to get his name. If he isn't in the list, nobody can tell who
    // was dismissed, and `rejoin` stays as received.
    const auto member = std::ranges::find(G::superMemberVec, dismissal.accountId, &SuperMember::accountId);
    if (member != G::superMemberVec.end() && !isPlayer(member->name)) G::fireSuperMember.rejoin = {};
}

// The parts of both lists are `unmarked` and the end messages have marks of their own. Code that
// needs a complete list should wait for the end message.
const Handlers NAMELESS{
    keep<&G::s_followerInfo>(S_2_C_LOAD_FOLLOWER_INFO_BY_ID),
    keep<&G::giveUpFollowerRet>(S_2_C_GIVE_UP_FOLLOWER),
    keep<&G::s_majestyInfo>(S_2_C_MAJESTY_INFO),
    keep<&G::s_majestyRewardDraw, majesty_reward_draw>(S_2_C_MAJESTY_REWARD_DRAW),
    keep<&G::s_subcityRwardDraw, sub_city_reward_draw>(S_2_C_SUB_CITY_REWARD_DRAW),
    keep<&G::officialPosition>(S_2_C_LOAD_OFFICIALPOSITION),
    keep<&G::drawSalaryRet, draw_salary>(S_2_C_DRAW_SALARY),
    take<geste_to_prestige>(S_2_C_GESTE_TO_PRESTIGE),
    take<largess_players>(S_2_C_LARGESS_PLAYERS),
    keep<&G::officerIssueRet>(S_2_C_OFFICER_ISSUE_ORDER),
    keep<&G::loadTreasury>(S_2_C_LOAD_TREASURY),
    take<inject_funds>(S_2_C_INJECT_FUNDS),
    take<load_affairs>(S_2_C_LOAD_AFFAIRS),
    take<contribute_affairs>(S_2_C_CONTRIBUTE_AFFAIRS),
    take<load_king_officer_info_begin>(S_2_C_LOAD_KING_OFFICER_INFO_BEGIN),
    unmarked(take<load_king_officer_info>(S_2_C_LOAD_KING_OFFICER_INFO)),
    mark(S_2_C_LOAD_KING_OFFICER_INFO_END),
    keep<&G::getSalaryRet, get_salary>(S_2_C_GET_SALARY),
    keep<&G::loadMilitaryInfo, load_military_begin>(S_2_C_LOAD_MILITARY_BEGIN),
    unmarked(take<load_military>(S_2_C_LOAD_MILITARY)),
    mark(S_2_C_LOAD_MILITARY_END),
    keep<&G::joinSuperMenberRet>(S_2_C_JOIN_SUPER_MEMBER),
    keep<&G::leaveSuperMenber>(S_2_C_LEAVE_SUPER_MEMBER),
    keep<&G::fireSuperMember, fire_super_member>(S_2_C_FIRE_SUPER_MEMBER),
    keep<&G::pluderWarStartRet>(S_2_C_PLUNDER_WAR_START_RET),
    keep<&G::plunderOpenWarWindow>(S_2_C_OPEN_WAR_WINDOW),
    keep<&G::battleApplyRes>(S_2_C_MUTI_BATTLE_APPLY_RES),
    keep<&G::mutiBattleInfo>(S_2_C_MUTIL_BATTLER_PVP_ADD_REP),
    keep<&G::doubleResProduct>(S_2_C_DOUBLE_RES_PRODUCT),
    keep<&G::patrolRes>(S_2_C_PATROL_RES),
};
const Until NAMELESS(EachLogin, G::officerVec, G::superMemberVec, G::s_isSendPoliticsMessage);
const Until NAMELESS(AnotherRole, G::plunderCurrent, G::currWorldDevStrength, G::currWorldDevType);
// The reply replaces `officialPosition`, including the `isDrawn` that `draw_salary` has set the
// day before.
const Until NAMELESS(NewDay, [] { send(Packet_C2S_LoadOfficialPosition()); });

}  // namespace
