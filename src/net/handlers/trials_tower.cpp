/*
 * Keeps the info on recruiting generals in the tower and the latest answer to such a recruitment.
 */
#include "net/messages/trials_tower.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_LoadTowerRecruitInfo GlobelValue::loadTowerRecruitInfo;
Protocol::Packet_S2C_RecruitTowerGeneral GlobelValue::recruitTowerGeneral;

static const Handlers trialsTower{
    keep<&GlobelValue::loadTowerRecruitInfo>(2633),
    keep<&GlobelValue::recruitTowerGeneral>(2634),
};
