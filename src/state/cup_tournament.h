#pragma once
#include "net/messages/cup_tournament.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CompetitionCloseSignup s_competitionCloseSignup;
inline Protocol::Packet_S2C_CompetitionCheerRes s_competitionCheerRes;
inline Protocol::Packet_S2C_CompetitionConfig s_competitionConfig;
inline Protocol::Packet_S2C_CompetitionFightHistory s_competitionFightHistory;
inline Protocol::Packet_S2C_CompetitionFightPair s_competitionFightPair;
inline Protocol::Packet_S2C_CompetitionInspireRes s_competitionInspireRes;
inline Protocol::Packet_S2C_CompetitionSaveRes s_competitionSaveRes;
inline Protocol::Packet_S2C_CompetitionSignupNum s_competitionSignupNum;
inline Protocol::Packet_S2C_CompetitionSignupRes s_competitionSignupRes;
inline std::vector<Protocol::Packet_S2C_CompetitionBattleRecord> s_competitionBattleRecords;
inline std::vector<Protocol::Packet_S2C_CompetitionCheerHistory> s_competitionCheerHistory;
inline std::vector<Protocol::Packet_S2C_CompetitionFightPlayers> s_competitionFightPlayers;
inline std::vector<Protocol::Packet_S2C_CompetitionFightRes> s_competitionFightRes;
inline Protocol::Packet_S2C_CompetitionOpenSignup s_competitionOpenSignup;
inline Protocol::Packet_S2C_CompetitionOpponentNotice s_competitionOpponentNotice;
inline Protocol::Packet_S2C_CompetitionRobAttackSideNotice s_competitionRobAttackSideNotice;

}  // namespace GlobelValue
