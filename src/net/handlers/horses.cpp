/*
 * Stores the latest message of each kind about horses, and registers the remaining ids of the
 * range with a mark alone, as they have no variable here.
 */
#include "state/horses.h"

#include "app/AnotherRole.h"
#include "net/Handlers.h"

static const Handlers horses{
    keep<&GlobelValue::s_horseUnLock>(S_2_C_HORSE_UNLOCK),
    keep<&GlobelValue::s_horseLevelUp>(S_2_C_HORSE_LEVEL_UP),
    keep<&GlobelValue::s_horseTrain>(S_2_C_HORSE_TRAIN),
    keep<&GlobelValue::s_horseTrainRush>(S_2_C_HORSE_TRAIN_RUSH),
    keep<&GlobelValue::s_horseInfo>(S_2_C_HORSE_INFO),
    keep<&GlobelValue::s_horseSingleInfo>(S_2_C_HORSE_SINGLE_INFO),
    keep<&GlobelValue::s_horseBuyTrainNum>(S_2_C_HORSE_BUY_TRAIN_NUM),
    keep<&GlobelValue::s_horseInspire>(S_2_C_HORSE_INSPIRE),
    mark(S_2_C_HORSE_INSPIRE + 1, S_2_C_HORSE_LAST),
};
// Clears the totals and the chosen horse, which no handler above fills.
static const AnotherRole forgetHorses{
    [] { forget(GlobelValue::s_horseSumEffect, GlobelValue::s_horseId, GlobelValue::s_horseSumAttrs); }};
