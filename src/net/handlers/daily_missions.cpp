/*
 * Keeps the player's cross instance info, whose bought times ancient_battle.cpp also updates.
 */
#include "state/daily_missions.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_CrossInstancePlayerInfo GlobelValue::s_crossInstancePlayerInfo;

static const Handlers dailyMissions{
    keep<&GlobelValue::s_crossInstancePlayerInfo>(S_2_C_CROSS_INSTANCE_PLAYER_INFO),
};
