/*
 * Keeps the player's info for the cross-server world boss.
 */
#include "net/messages/world_boss.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_CrossServerWorldBossPlayerInfo GlobelValue::s_crossServerWorldBossPlayerInfo;

static const Handlers worldBoss{
    keep<&GlobelValue::s_crossServerWorldBossPlayerInfo>(S_2_C_CROSS_SERVER_WORLD_BOSS_PLAYER_INFO)};
// A new login drops it, so old info isn't shown.
static const Relogin forgetBoss{[] { forget(GlobelValue::s_crossServerWorldBossPlayerInfo); }};
