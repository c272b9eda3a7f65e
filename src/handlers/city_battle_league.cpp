/*
 * Reads the league's messages straight from the buffer into variables in `G`, chosen by message id
 * in one switch. The rank list needs its messages in order: the begin message empties it, each
 * piece adds players, and the end message brings the player's own rank.
 */
#include "state/city_battle_league.h"

#include "net/Handlers.h"

using namespace Protocol;

// Stores the messages of the league. Messages without a case here, like `S_2_C_TOURNAMENT_READY_NOTIFY`, aren't read.
// The screens only learn that they have arrived.
static void tournamentInfo(uint32_t id, Rorize::Buffer& in) {
    // The variable is reset before reading, so nothing of the previous message can remain in it.
    const auto read = [&in](auto& message) {
        forget(message);
        message << in;
    };
    switch (id) {
        case S_2_C_TOURNAMENT_LOAD: return read(G::s_tournamentLoad);
        case S_2_C_TOURNAMENT_ENTER_MATCH: return read(G::s_tournamentEnterMatch);
        case S_2_C_TOURNAMENT_MATCH_NOTIFY: return read(G::s_tournamentMatchNotify);
        case S_2_C_TOURNAMENT_BATTLE_RESULT: return read(G::s_tournamentBattleResult);
        case S_2_C_TOURNAMENT_MY_FORMATION: return read(G::s_tournamentMyFormation);
        case S_2_C_TOURNAMENT_UPDATE_FORMATION: return read(G::s_tournamentUpdateFormation);
        case S_2_C_TOURNAMENT_CANCEL_MATCH: return read(G::s_tournamentCancelMatch);
        case S_2_C_TOURNAMENT_SAVE_FORMATION: return read(G::s_tournamentSaveFormation);
        case S_2_C_TOURNAMENT_STATE_NOTIFY: return read(G::s_tournamentStateNotify);
        case S_2_C_TOURNAMENT_LOAD_RANK_BEGIN: return forget(G::s_tournamentLoadRank);
        case S_2_C_TOURNAMENT_LOAD_RANK: {
            Packet_S2C_TournamentLoadRank piece;
            piece << in;
            auto& players = G::s_tournamentLoadRank.players;
            players.insert(players.end(), piece.players.begin(), piece.players.end());
            // Sorting after each piece keeps the list in order of rank even before the end message
            // has come.
            std::ranges::sort(players, {}, &TournamentPlayer::rank);
            return;
        }
        case S_2_C_TOURNAMENT_LOAD_RANK_END:
            read(G::s_tournamentLoadRankEnd);
            // The own rank is also copied into the general league data, so that both agree.
            G::s_tournamentLoad.rank = G::s_tournamentLoadRankEnd.ownRank;
            return;
        case S_2_C_TOURNAMENT_LOAD_LOG:
            read(G::s_tournamentLoadLog);
            // Puts the latest battles first. Logs with equal times keep the server's order.
            std::ranges::stable_sort(G::s_tournamentLoadLog.logs, std::greater(), &TournamentLog::battleTime);
            return;
    }
}

// One handler serves the whole range of ids, so an id added within it arrives in the switch too.
static const Handlers NAMELESS{Handler{S_2_C_TOURNAMENT_LOAD, S_2_C_TOURNAMENT_LAST, tournamentInfo}};
const Until NAMELESS(EachLogin, G::s_tournamentLoad);
const Until NAMELESS(AnotherRole, G::s_tournamentLoad, G::s_tournamentMatchNotify, G::s_tournamentMyFormation,
                     G::s_tournamentLoadRank, G::s_tournamentLoadRankEnd, G::s_tournamentLoadLog);
