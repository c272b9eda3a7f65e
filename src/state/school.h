#pragma once
#include "net/messages/school.h"

namespace GlobelValue {

// A child's awakening: its progress, and the studies on offer.
inline Protocol::Packet_S2C_GeneralSchoolAwakeInfo generalSchoolAwakeInfo;
// Result of the last study for a child's awakening.
inline Protocol::Packet_S2C_GeneralSchoolAwakeTrain generalSchoolAwakeTrain;
// Reply when the player names a new child: 0 in `result` if accepted.
inline Protocol::Packet_S2C_GeneralSchoolChildCreate generalSchoolChildCreate;
// A random name for a child that the server suggests.
inline Protocol::Packet_S2C_GeneralSchoolChildName generalSchoolChildName;
// Abilities of a child before it began to study again.
inline Protocol::Packet_S2C_GeneralSchoolChildOldInfo generalSchoolChildOldInfo;
// Reply when the player renames a child: 0 in `result` if accepted.
inline Protocol::Packet_S2C_GeneralSchoolChildRename generalSchoolChildRename;
// A child's lessons on offer, and its teacher.
inline Protocol::Packet_S2C_GeneralSchoolProjectInfo generalSchoolProjectInfo;
inline Protocol::Packet_S2C_GeneralSchoolProjectTrain generalSchoolProjectTrain;  // result of a child's last lesson
inline Protocol::Packet_S2C_GeneralSchoolRebuild generalSchoolRebuild;            // unused
// A child's teacher and lessons on offer, as they were before its last lesson.
inline Protocol::Packet_S2C_GeneralSchoolProjectInfo preGeneralSchoolProjectInfo;
inline int32_t oneKeyTrainStatus = 0;  // automatic lessons in the school: 1 while they run
inline int32_t oneKeyTrainTimes = 0;   // automatic lessons in the school: number of lessons that are left

}  // namespace GlobelValue
