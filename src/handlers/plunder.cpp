#include "state/plunder.h"

#include "net/Handlers.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"
#include "state/nation_politics.h"

using namespace Protocol;

// Collects a list that the server sends in several messages, and sets `G::s2c_msg` after the last one. If `Lasts` is
// true, a list that fits into one message doesn't replace the stored rows, but is added to them. So the screen must
// clear the stored rows before it requests the list.
template <auto Member, bool Lasts = false>
static void plunder_piece(uint32_t id, Rorize::Buffer& in) {
    std::remove_pointer_t<decltype(Member)> piece;
    piece << in;
    auto earlier = std::move(Member->rows);
    if (piece.piece == FirstPlunderPiece || (!Lasts && Member->piece == LastPlunderPiece)) earlier.clear();
    earlier.insert(earlier.end(), piece.rows.begin(), piece.rows.end());
    piece.rows = std::move(earlier);
    *Member = std::move(piece);
    if (Member->piece == LastPlunderPiece) G::s2c_msg[id] = true;
}

static void cross_plunder_apply(const Packet_S2C_CrossServerPlunderWarApplyRes& reply) {
    if (reply.result == 1) G::s_crossServerPlunderNeedShowTip = true;  // remind the player when the war begins
}
static void cross_plunder_result(const Packet_S2C_CrossServerPlunderWarFightResult&) {
    G::s_crossServerPlunderWarChangeReward = {.newRate = 1};
}
static void cross_plunder_raise(const Packet_S2C_CrossServerPlunderWarChangeReward& change) {
    G::s_crossServerPlunderWarFightResult.credit += change.creditGain;
    G::s_crossServerPlunderWarFightResult.integral += change.integralGain;
    G::s_crossServerPlunderWarFightResult.soul += change.soulGain;
}

static void plunder_war_battle(const Packet_S2C_PlunderWarBattle& battle) {
    std::erase_if(G::plunderBattleMap, [](const auto& record) { return !record.second; });
    G::plunderWarBattle = battle;
    std::vector record{battle.atkName.str(), battle.defName.str(), CCDataUitls::convertReportIdToStr(battle.reportId)};
    if (battle.isAtkWin) std::swap(record[0], record[1]);
    G::plunderBattleMap[record] = true;
}
static void plunder_war_res(const Packet_S2C_PlunderWarRes& plunder) {
    G::plunderResMap[plunder.playerName.str()] = true;
}
// The server sends the score of each side in a separate message. These messages may arrive before the battlefield has
// loaded.
static void update_plunder_war_integal(const Packet_S2C_UpdatePlunderWarIntegal& update) {
    auto& window = G::plunderOpenWarWindow;
    (update.countryId == update.sponsorCountryId ? window.sponsorIntegal : window.enemyIntegal) =
        uint32_t(update.integal);
    window.resourceVal = uint32_t(update.resourceVal);
}
static void delete_war_player(const Packet_S2C_DeleteWarPlayer& message) {
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Plunder].start(message.cdTime);
}

static const Handlers NAMELESS{
    mark(S_2_C_CROSS_SERVER_PLUNDER_WAR_BEGIN),
    keep<&G::s_crossServerPlunderWarApplyRes, cross_plunder_apply>(S_2_C_CROSS_SERVER_PLUNDER_WAR_APPLY_RES),
    keep<&G::s_crossServerPlunderWarBattleRes>(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_RES),
    keep<&G::s_crossServerPlunderWarCancelApply>(S_2_C_CROSS_SERVER_PLUNDER_WAR_CANCEL_APPLY),
    keep<&G::s_crossServerPlunderWarChangeReward, cross_plunder_raise>(S_2_C_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD),
    keep<&G::s_crossServerPlunderWarFightResult, cross_plunder_result>(S_2_C_CROSS_SERVER_PLUNDER_WAR_FIGHT_RESULT),
    keep<&G::s_crossServerPlunderWarFrozenPlayer>(S_2_C_CROSS_SERVER_PLUNDER_WAR_FROZEN_PLAYER),
    keep<&G::s_crossServerPlunderWarJoinBattle>(S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE),
    unmarked(takeBytes<plunder_piece<&G::s_crossServerPlunderWarLoadBattleRank, true>>(
        S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK)),
    keep<&G::s_crossServerPlunderWarLoadChallengeNum>(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_CHALLENGE_NUM),
    keep<&G::s_crossServerPlunderWarLoadPlunderTimes>(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_PLUNDER_TIMES),
    keep<&G::s_crossServerPlunderWarLoadWarHistory>(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_WAR_HISTORY),
    keep<&G::s_crossServerPlunderWarNewJoinPlayer>(S_2_C_CROSS_SERVER_PLUNDER_WAR_NEW_JOIN_PLAYER),
    unmarked(
        takeBytes<plunder_piece<&G::s_crossServerPlunderWarPlunderRes>>(S_2_C_CROSS_SERVER_PLUNDER_WAR_PUNDER_RES)),
    keep<&G::s_crossServerPlunderWarReachEndPlayers>(S_2_C_CROSS_SERVER_PLUNDER_WAR_REACH_END_PLAYERS),
    keep<&G::s_crossServerPlunderWarReleaseSkill>(S_2_C_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL),
    keep<&G::s_crossServerPlunderWarResState>(S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_STATE),
    keep<&G::s_crossServerPlunderWarResUpdate>(S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_UPDATE),
    keep<&G::s_crossServerPlunderWarResourceAttention>(S_2_C_CROSS_SERVER_PLUNDER_WAR_RESOURCE_ATTENTION),
    unmarked(takeBytes<plunder_piece<&G::s_crossServerPlunderWarSendAllPlayer>>(
        S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_ALL_PLAYER)),
    unmarked(takeBytes<plunder_piece<&G::s_crossServerPlunderWarSendMoveList>>(
        S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_MOVE_LIST)),
    keep<&G::s_crossServerPlunderWarSendSkillPlayer>(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_SKILL_PLAYER),
    unmarked(takeBytes<plunder_piece<&G::s_crossServerPlunderWarSendWaitList>>(
        S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_WAIT_LIST)),
    keep<&G::s_crossServerPlunderWarSynCredit>(S_2_C_CROSS_SERVER_PLUNDER_WAR_SYN_CREDIT),
    keep<&G::s_crossServerPlunderWarUpdateName>(S_2_C_CROSS_SERVER_PLUNDER_WAR_UPDATE_NAME),
    keep<&G::s_crossServerPlunderWarWeekCreditRank>(S_2_C_CROSS_SERVER_PLUNDER_WAR_WEEK_CREDIT_RANK),
    mark(S_2_C_CROSS_SERVER_PLUNDER_WAR_FROZEN_PLAYER + 1, S_2_C_CROSS_SERVER_PLUNDER_WAR_END),

    keep<&G::plunderLoadPlunderWarInfo>(S_2_C_LOAD_PLUNDER_WAR_INFO),
    take<plunder_war_battle>(S_2_C_PLUNDER_WAR_BATTLE),
    keep<&G::plunderWarRes, plunder_war_res>(S_2_C_PLUNDER_WAR_RES),
    keep<&G::plunderWarResult>(S_2_C_PLUNDER_WAR_RESULT),
    keep<&G::plunderJoinPlunderWar>(S_2_C_JOIN_PLUNDER_WAR),
    take<delete_war_player>(S_2_C_DELETE_WAR_PLAYER),
    keep<&G::plunderUpdatePlunderWarIntrger, update_plunder_war_integal>(S_2_C_UPDATE_PLUNDER_WAR_INTEGAL),
    keep<&G::plunderWarEnd>(S_2_C_PLUNDER_WAR_END),
    keep<&G::s_crossServerPlunderWarStatus>(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS),
    keep<&G::s_crossServerPlunderWarSendWeekReward>(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_WEEK_REWARD),
    mark(S_2_C_CROSS_SERVER_PLUNDER_WAR_TAKE_REWARD),
    keep<&G::s_crossServerPlunderWarGetServerTimer>(S_2_C_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER),
    mark(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START),
};

static const Until NAMELESS(EachLogin, G::s_crossServerPlunderWarSendWeekReward);
static const Until NAMELESS(AnotherRole, G::plunderBattleMap, G::plunderResMap,
                            G::s_crossServerPlunderWarLoadBattleRank, G::s_crossServerPlunderWarPlunderRes,
                            G::s_crossServerPlunderWarSendAllPlayer, G::s_crossServerPlunderWarSendMoveList,
                            G::s_crossServerPlunderWarSendWaitList, G::s_crossServerPlunderNeedShowTip);
