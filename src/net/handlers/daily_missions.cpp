#include "net/messages/daily_missions.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_TournamentLoad GlobelValue::s_tournamentLoad;
Protocol::Packet_S2C_CrossInstancePlayerInfo GlobelValue::s_crossInstancePlayerInfo;

static const Handlers dailyMissions{
    keep<&GlobelValue::s_tournamentLoad>(S_2_C_TOURNAMENT_LOAD),
    keep<&GlobelValue::s_crossInstancePlayerInfo>(S_2_C_CROSS_INSTANCE_PLAYER_INFO),
};
static const Relogin forgetTournamentLoad{[] { forget(GlobelValue::s_tournamentLoad); }};
