#include "state/daily_missions.h"

#include "net/Handlers.h"

static const Handlers NAMELESS{
    keep<&G::s_crossInstancePlayerInfo>(S_2_C_CROSS_INSTANCE_PLAYER_INFO),
};
