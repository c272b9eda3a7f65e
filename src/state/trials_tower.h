#pragma once
#include "net/messages/trials_tower.h"

namespace GlobelValue {

// The souls with which the player can recruit generals in the trials tower, and the general whom he has recruited last.
inline Protocol::Packet_S2C_LoadTowerRecruitInfo loadTowerRecruitInfo;
// Reply when the player recruits a general in the trials tower for souls: 0 if accepted.
inline Protocol::Packet_S2C_RecruitTowerGeneral recruitTowerGeneral;

}  // namespace GlobelValue
