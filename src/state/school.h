#pragma once
#include "net/messages/school.h"

namespace GlobelValue {

// Awakening, the second training of the player's children: a child's progress, and the studies to choose from.
inline Protocol::Packet_S2C_GeneralSchoolAwakeInfo generalSchoolAwakeInfo;
// Awakening, the second training of the player's children: result of the last study.
inline Protocol::Packet_S2C_GeneralSchoolAwakeTrain generalSchoolAwakeTrain;
// Reply when the player gives a new child its name: 0 in `result` if accepted.
inline Protocol::Packet_S2C_GeneralSchoolChildCreate generalSchoolChildCreate;
// A random name that the server suggests for one of the player's children.
inline Protocol::Packet_S2C_GeneralSchoolChildName generalSchoolChildName;
// Abilities that one of the player's children had before it began to study again.
inline Protocol::Packet_S2C_GeneralSchoolChildOldInfo generalSchoolChildOldInfo;
// Reply when the player renames one of his children: 0 in `result` if accepted.
inline Protocol::Packet_S2C_GeneralSchoolChildRename generalSchoolChildRename;
// School for the player's children: a child's teacher, and the lessons to choose from now.
inline Protocol::Packet_S2C_GeneralSchoolProjectInfo generalSchoolProjectInfo;
// School for the player's children: result of the last lesson.
inline Protocol::Packet_S2C_GeneralSchoolProjectTrain generalSchoolProjectTrain;
inline Protocol::Packet_S2C_GeneralSchoolRebuild generalSchoolRebuild;  // never read
// School for the player's children: the list from which the player has chosen the last lesson. The server has already
// sent a new list, but the game still needs this one to show the result.
inline Protocol::Packet_S2C_GeneralSchoolProjectInfo preGeneralSchoolProjectInfo;
inline int32_t oneKeyTrainStatus = 0;  // 1 while the player's children get lessons automatically
inline int32_t oneKeyTrainTimes = 0;   // number of automatic lessons for the player's children that are left

}  // namespace GlobelValue
