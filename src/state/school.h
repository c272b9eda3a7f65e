#pragma once
#include "net/messages/school.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_GeneralSchoolAwakeInfo generalSchoolAwakeInfo;
extern Protocol::Packet_S2C_GeneralSchoolAwakeTrain generalSchoolAwakeTrain;
extern Protocol::Packet_S2C_GeneralSchoolChildCreate generalSchoolChildCreate;
extern Protocol::Packet_S2C_GeneralSchoolChildName generalSchoolChildName;
extern Protocol::Packet_S2C_GeneralSchoolChildOldInfo generalSchoolChildOldInfo;
extern Protocol::Packet_S2C_GeneralSchoolChildRename generalSchoolChildRename;
extern Protocol::Packet_S2C_GeneralSchoolProjectInfo generalSchoolProjectInfo;
extern Protocol::Packet_S2C_GeneralSchoolProjectTrain generalSchoolProjectTrain;
extern Protocol::Packet_S2C_GeneralSchoolRebuild generalSchoolRebuild;
extern Protocol::Packet_S2C_GeneralSchoolProjectInfo preGeneralSchoolProjectInfo;
inline int32_t oneKeyTrainStatus = 0;
inline int32_t oneKeyTrainTimes = 0;

}  // namespace GlobelValue
