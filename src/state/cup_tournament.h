#pragma once
#include "net/messages/cup_tournament.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_CompetitionCloseSignup s_competitionCloseSignup;
extern Protocol::Packet_S2C_CompetitionCheerRes s_competitionCheerRes;
extern Protocol::Packet_S2C_CompetitionConfig s_competitionConfig;
extern Protocol::Packet_S2C_CompetitionFightHistory s_competitionFightHistory;
extern Protocol::Packet_S2C_CompetitionFightPair s_competitionFightPair;
extern Protocol::Packet_S2C_CompetitionInspireRes s_competitionInspireRes;
extern Protocol::Packet_S2C_CompetitionSaveRes s_competitionSaveRes;
extern Protocol::Packet_S2C_CompetitionSignupNum s_competitionSignupNum;
extern Protocol::Packet_S2C_CompetitionSignupRes s_competitionSignupRes;
extern std::vector<Protocol::Packet_S2C_CompetitionBattleRecord> s_competitionBattleRecords;
extern std::vector<Protocol::Packet_S2C_CompetitionCheerHistory> s_competitionCheerHistory;
extern std::vector<Protocol::Packet_S2C_CompetitionFightPlayers> s_competitionFightPlayers;
extern std::vector<Protocol::Packet_S2C_CompetitionFightRes> s_competitionFightRes;
extern Protocol::Packet_S2C_CompetitionOpenSignup s_competitionOpenSignup;
extern Protocol::Packet_S2C_CompetitionOpponentNotice s_competitionOpponentNotice;
extern Protocol::Packet_S2C_CompetitionRobAttackSideNotice s_competitionRobAttackSideNotice;

}  // namespace GlobelValue
