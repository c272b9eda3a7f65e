/*
 * Stores two replies about shaking, and marks a failed shake.
 */
#include "state/towers_rider.h"

#include "net/Handlers.h"

static const Handlers NAMELESS{
    keep<&G::activityShakeInfo>(S_2_C_LOAD_ACTIVITY_SHAKE_INFO),
    keep<&G::activeShakeReward>(S_2_C_ACTIVITY_SHAKE),
    mark(S_2_C_SHAKE_FAILED),
};
