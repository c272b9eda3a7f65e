#pragma once
#include "net/messages/city_battle_league.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_TournamentStateNotify s_tournamentStateNotify;  // unused
// Report of the player's last battle in the league.
inline Protocol::Packet_S2C_TournamentBattleResult s_tournamentBattleResult;
// Reply when the player lets the league search for an opponent.
inline Protocol::Packet_S2C_TournamentEnterMatch s_tournamentEnterMatch;
// The player's rank and points in the league, and the state of the search for an opponent.
inline Protocol::Packet_S2C_TournamentLoad s_tournamentLoad;
inline Protocol::Packet_S2C_TournamentLoadLog s_tournamentLoadLog;          // the player's last battles in the league
inline Protocol::Packet_S2C_TournamentLoadRank s_tournamentLoadRank;        // the league's ranking
inline Protocol::Packet_S2C_TournamentLoadRankEnd s_tournamentLoadRankEnd;  // the player's own rank in the league
// The opponent whom the league has found for the player.
inline Protocol::Packet_S2C_TournamentMatchNotify s_tournamentMatchNotify;
// The formation that the player has saved for the league.
inline Protocol::Packet_S2C_TournamentMyFormation s_tournamentMyFormation;
// Reply when the player saves his formation for the league: 0 if accepted.
inline Protocol::Packet_S2C_TournamentSaveFormation s_tournamentSaveFormation;
// Reply when the player stops the search for an opponent.
inline Protocol::PackeT_S2C_TournamentCancelMatch s_tournamentCancelMatch;
// Reply when the player changes his formation before a battle.
inline Protocol::Packt_S2C_TournamentUpdateFormation s_tournamentUpdateFormation;

}  // namespace GlobelValue
