#pragma once
#include "net/messages/cup_tournament.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CompetitionCloseSignup s_competitionCloseSignup;  // never read
// Reply when the player cheers for another player in the tournament: 1 in `result` if accepted.
inline Protocol::Packet_S2C_CompetitionCheerRes s_competitionCheerRes;
inline Protocol::Packet_S2C_CompetitionConfig s_competitionConfig;  // rules and rewards of the tournament, as JSON
// The player's own fights in the tournament.
inline Protocol::Packet_S2C_CompetitionFightHistory s_competitionFightHistory;
// Two opponents in the tournament, with details of their fight.
inline Protocol::Packet_S2C_CompetitionFightPair s_competitionFightPair;
// Reply when the player inspires his troops in the tournament. 0 or 1 in `result` is the bonus that has risen. Other
// values mean that nothing has risen.
inline Protocol::Packet_S2C_CompetitionInspireRes s_competitionInspireRes;
// Reply when the player saves his troops for the tournament: 1 in `result` if accepted.
inline Protocol::Packet_S2C_CompetitionSaveRes s_competitionSaveRes;
// Number of players who have signed up for the tournament.
inline Protocol::Packet_S2C_CompetitionSignupNum s_competitionSignupNum;
// Reply when the player signs up for the tournament: 1 in `result` if accepted.
inline Protocol::Packet_S2C_CompetitionSignupRes s_competitionSignupRes;
// Reports of the tournament's battles. The server sends them in several parts.
inline std::vector<Protocol::Packet_S2C_CompetitionBattleRecord> s_competitionBattleRecords;
// Players for whom the player has cheered in the tournament. The server sends them in several parts.
inline std::vector<Protocol::Packet_S2C_CompetitionCheerHistory> s_competitionCheerHistory;
// Players who have reached each round of the tournament. The server sends them in several parts.
inline std::vector<Protocol::Packet_S2C_CompetitionFightPlayers> s_competitionFightPlayers;
inline std::vector<Protocol::Packet_S2C_CompetitionFightRes> s_competitionFightRes;  // never read
inline Protocol::Packet_S2C_CompetitionOpenSignup s_competitionOpenSignup;           // never read
inline Protocol::Packet_S2C_CompetitionOpponentNotice s_competitionOpponentNotice;   // never read
// Opponents in the tournament bid for the right to attack first. This player has won it.
inline Protocol::Packet_S2C_CompetitionRobAttackSideNotice s_competitionRobAttackSideNotice;

}  // namespace GlobelValue
