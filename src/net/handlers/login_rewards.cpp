/*
 * Keeps the sign-in activity's info and the answer to a sign-in, each in its own global.
 */
#include "net/messages/login_rewards.h"

#include "net/Handlers.h"

using G = GlobelValue;

Protocol::Packet_S2C_LoadActivitySignInfo G::g_loadActivitySignInfo;
Protocol::Packet_S2C_ActivitySignIn G::g_activitySignIn;

static const Handlers handlers{
    keep<&G::g_loadActivitySignInfo>(3074),
    keep<&G::g_activitySignIn>(3075),
};
