#pragma once
#include "net/messages/trials_tower.h"

namespace GlobelValue {

// The player's souls, and the general whom he has recruited last for them.
inline Protocol::Packet_S2C_LoadTowerRecruitInfo loadTowerRecruitInfo;
// Reply when the player recruits a general for souls: 0 if accepted.
inline Protocol::Packet_S2C_RecruitTowerGeneral recruitTowerGeneral;

}  // namespace GlobelValue
