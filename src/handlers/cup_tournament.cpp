// The cup tournament.
#include "state/cup_tournament.h"

#include "net/Handlers.h"
#include "net/messages/events.h"
#include "state/event_states.h"

using namespace Protocol;

// Stores the sign-up even if the player has left the screen meanwhile. Entry 0 is the tournament on the player's own
// server.
static void competition_signed_up(const Packet_S2C_CompetitionSignupRes& answer) {
    if (answer.result == 1) G::s_competitionStatus[0].signedUp = 1;
}
static void competition_close_singup(const Packet_S2C_CompetitionCloseSignup& closed) {
    auto& status = G::s_competitionStatus[closed.kind == 1 ? 0 : 1];
    status.state = 2;
    status.endTime = 0;
}
// Some lists of the tournament arrive in parts. The first part after an end message begins a new list. If only the end
// message arrives, the old list stays. So screens must clear a list before they request it.
template <auto Run>
static bool competitionRunIsOver = false;
template <auto Run>
static void competition_part(uint32_t, Rorize::Buffer& in) {
    if (std::exchange(competitionRunIsOver<Run>, false)) Run->clear();
    Run->emplace_back() << in;
}
template <auto Run>
static void competition_end(uint32_t, Rorize::Buffer&) {
    competitionRunIsOver<Run> = true;
}

static const Handlers NAMELESS{
    keep<&G::s_competitionOpenSignup>(S_2_C_COMPETITION_OPEN_SIGNUP),
    keep<&G::s_competitionSignupRes, competition_signed_up>(S_2_C_COMPETITION_SIGNUP_RES),
    keep<&G::s_competitionInspireRes>(S_2_C_COMPETITION_INSPIRE_RES),
    keep<&G::s_competitionSaveRes>(S_2_C_COMPETITION_SAVE_RES),
    keep<&G::s_competitionOpponentNotice>(S_2_C_COMPETITION_OPPONENT_NOTICE),
    keep<&G::s_competitionRobAttackSideNotice>(S_2_C_COMPETITION_ROB_ATTACK_SIDE_NOTICE),
    keep<&G::s_competitionCheerRes>(S_2_C_COMPETITION_CHEER_RES),
    keep<&G::s_competitionFightPair>(S_2_C_COMPETITION_FIGHT_PAIR),
    keep<&G::s_competitionFightHistory>(S_2_C_COMPETITION_FIGHT_HISTORY),
    keep<&G::s_competitionSignupNum>(S_2_C_COMPETITION_SIGNUP_NUM),
    keep<&G::s_competitionConfig>(S_2_C_COMPETITION_CONFIG),
    keep<&G::s_competitionCloseSignup, competition_close_singup>(S_2_C_COMPETITION_CLOSE_SIGNUP),
    takeBytes<competition_part<&G::s_competitionFightRes>>(S_2_C_COMPETITION_FIGHT_RES),
    takeBytes<competition_part<&G::s_competitionFightPlayers>>(S_2_C_COMPETITION_FIGHT_PLAYERS),
    takeBytes<competition_end<&G::s_competitionFightPlayers>>(S_2_C_COMPETITION_FIGHT_PLAYERS_END),
    takeBytes<competition_part<&G::s_competitionCheerHistory>>(S_2_C_COMPETITION_CHEER_HISTORY),
    takeBytes<competition_end<&G::s_competitionCheerHistory>>(S_2_C_COMPETITION_CHEER_HISTORY_END),
    takeBytes<competition_part<&G::s_competitionBattleRecords>>(S_2_C_COMPETITION_BATTLE_RECORD),
    takeBytes<competition_end<&G::s_competitionBattleRecords>>(S_2_C_COMPETITION_BATTLE_RECORD_END),
};
