#pragma once
#include "net/messages/trials_tower.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_LoadTowerRecruitInfo loadTowerRecruitInfo;
extern Protocol::Packet_S2C_RecruitTowerGeneral recruitTowerGeneral;

}  // namespace GlobelValue
