#pragma once
#include "net/messages/school.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_GeneralSchoolAwakeInfo generalSchoolAwakeInfo;
inline Protocol::Packet_S2C_GeneralSchoolAwakeTrain generalSchoolAwakeTrain;
inline Protocol::Packet_S2C_GeneralSchoolChildCreate generalSchoolChildCreate;
inline Protocol::Packet_S2C_GeneralSchoolChildName generalSchoolChildName;
inline Protocol::Packet_S2C_GeneralSchoolChildOldInfo generalSchoolChildOldInfo;
inline Protocol::Packet_S2C_GeneralSchoolChildRename generalSchoolChildRename;
inline Protocol::Packet_S2C_GeneralSchoolProjectInfo generalSchoolProjectInfo;
inline Protocol::Packet_S2C_GeneralSchoolProjectTrain generalSchoolProjectTrain;
inline Protocol::Packet_S2C_GeneralSchoolRebuild generalSchoolRebuild;
inline Protocol::Packet_S2C_GeneralSchoolProjectInfo preGeneralSchoolProjectInfo;
inline int32_t oneKeyTrainStatus = 0;
inline int32_t oneKeyTrainTimes = 0;

}  // namespace GlobelValue
