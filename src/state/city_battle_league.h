#pragma once
#include "net/messages/city_battle_league.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_TournamentStateNotify s_tournamentStateNotify;  // never read
// Report of the player's last battle in the league.
inline Protocol::Packet_S2C_TournamentBattleResult s_tournamentBattleResult;
// Reply when the player asks the league for an opponent: 0 in `result` if the search has begun.
inline Protocol::Packet_S2C_TournamentEnterMatch s_tournamentEnterMatch;
// The player's rank and points in the league, and whether the league is looking for an opponent for him.
inline Protocol::Packet_S2C_TournamentLoad s_tournamentLoad;
inline Protocol::Packet_S2C_TournamentLoadLog s_tournamentLoadLog;    // the player's last battles in the league
inline Protocol::Packet_S2C_TournamentLoadRank s_tournamentLoadRank;  // the league's ranking of players
// The player's own rank and fight force in the league's ranking.
inline Protocol::Packet_S2C_TournamentLoadRankEnd s_tournamentLoadRankEnd;
// The opponent whom the league has found for the player.
inline Protocol::Packet_S2C_TournamentMatchNotify s_tournamentMatchNotify;
// The formation that the player has saved for the league.
inline Protocol::Packet_S2C_TournamentMyFormation s_tournamentMyFormation;
// Reply when the player saves his formation for the league: 0 in `result` if accepted.
inline Protocol::Packet_S2C_TournamentSaveFormation s_tournamentSaveFormation;
// Reply when the player stops the league's search for an opponent: 0 in `result` if accepted.
inline Protocol::PackeT_S2C_TournamentCancelMatch s_tournamentCancelMatch;
// Reply when the player changes his formation before a battle of the league: 0 in `result` if accepted.
inline Protocol::Packt_S2C_TournamentUpdateFormation s_tournamentUpdateFormation;

}  // namespace GlobelValue
