/*
 * Stores the server's horse messages in their globals and calls `horseAboutForce` whenever the
 * full horse info arrives. On a new day it asks for that info again, so the reply passes through
 * the same handler.
 */
#include "state/horses.h"

#include "net/Handlers.h"
#include "net/send.h"
#include "state/fightForce.h"

static void horse_info(const Protocol::Packet_S2C_HorseInfo&) { CCDataTools::horseAboutForce(); }

static const Handlers NAMELESS{
    keep<&G::s_horseUnLock>(S_2_C_HORSE_UNLOCK),
    keep<&G::s_horseLevelUp>(S_2_C_HORSE_LEVEL_UP),
    keep<&G::s_horseTrain>(S_2_C_HORSE_TRAIN),
    keep<&G::s_horseTrainRush>(S_2_C_HORSE_TRAIN_RUSH),
    keep<&G::s_horseInfo, horse_info>(S_2_C_HORSE_INFO),
    keep<&G::s_horseSingleInfo>(S_2_C_HORSE_SINGLE_INFO),
    keep<&G::s_horseBuyTrainNum>(S_2_C_HORSE_BUY_TRAIN_NUM),
    keep<&G::s_horseInspire>(S_2_C_HORSE_INSPIRE),
    mark(S_2_C_HORSE_INSPIRE + 1, S_2_C_HORSE_LAST),
};
// These totals and the selected horse belong to one role, so they must not carry over to the next.
static const Until NAMELESS(AnotherRole, G::s_horseSumEffect, G::s_horseId, G::s_horseSumAttrs);
static const Until NAMELESS(NewDay, [] { send(Protocol::Packet_C2S_HorseInfo()); });
