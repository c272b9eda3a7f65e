#include "net/messages/daily_missions.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_TournamentLoad GlobelValue::s_tournamentLoad;
Protocol::Packet_S2C_CrossInstancePlayerInfo GlobelValue::s_crossInstancePlayerInfo;
Protocol::Packet_S2C_EnterTravelWorld GlobelValue::s_enterTravelWorld;

static const Handlers dailyMissions{
    keep<&GlobelValue::s_tournamentLoad>(S_2_C_TOURNAMENT_LOAD),
    keep<&GlobelValue::s_crossInstancePlayerInfo>(S_2_C_CROSS_INSTANCE_PLAYER_INFO),
    keep<&GlobelValue::s_enterTravelWorld>(S_2_C_ENTER_TRAVEL_WORLD),
};
static const Relogin forgetTournamentLoad{[] { forget(GlobelValue::s_tournamentLoad); }};
