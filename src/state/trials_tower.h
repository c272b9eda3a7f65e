#pragma once
#include "net/messages/trials_tower.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_LoadTowerRecruitInfo loadTowerRecruitInfo;
inline Protocol::Packet_S2C_RecruitTowerGeneral recruitTowerGeneral;

}  // namespace GlobelValue
