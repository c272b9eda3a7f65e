#include "net/messages/world_boss.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_CrossServerWorldBossPlayerInfo GlobelValue::s_crossServerWorldBossPlayerInfo;

static const Handlers worldBoss{keep<&GlobelValue::s_crossServerWorldBossPlayerInfo>(3888)};
static const Relogin forgetBoss{[] { forget(GlobelValue::s_crossServerWorldBossPlayerInfo); }};
