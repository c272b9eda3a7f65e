#include "state/school.h"

#include "net/Handlers.h"
#include "state/family.h"

using namespace Protocol;

// Stores the child's teacher even if the player has left the screen meanwhile.
static void project_info(const Packet_S2C_GeneralSchoolProjectInfo& message) {
    auto& children = G::generalSchoolChildren.children;
    if (message.childNo < children.size()) children[message.childNo].teacherId = message.teacherId;
}

static const Handlers NAMELESS{
    keep<&G::generalSchoolAwakeInfo>(S_2_C_GENERAL_SCHOOL_AWAKE_INFO),
    keep<&G::generalSchoolAwakeTrain>(S_2_C_GENERAL_SCHOOL_AWAKE_TRAIN),
    keep<&G::generalSchoolChildCreate>(S_2_C_GENERAL_SCHOOL_CHILD_CREATE),
    keep<&G::generalSchoolChildName>(S_2_C_GENERAL_SCHOOL_CHILD_NAME),
    keep<&G::generalSchoolChildOldInfo>(S_2_C_GENERAL_SCHOOL_CHILD_OLD_INFO),
    keep<&G::generalSchoolChildRename>(S_2_C_GENERAL_SCHOOL_CHILD_RENAME),
    keep<&G::generalSchoolProjectInfo, project_info>(S_2_C_GENERAL_SCHOOL_PROJECT_INFO),
    keep<&G::generalSchoolProjectTrain>(S_2_C_GENERAL_SCHOOL_PROJECT_TRAIN),
    keep<&G::generalSchoolRebuild>(S_2_C_GENERAL_SCHOOL_CHILD_REBUILD),
};
static const Until NAMELESS(EachLogin, G::oneKeyTrainStatus);
static const Until NAMELESS(NewDay, G::generalSchoolProjectInfo.trainedToday, G::generalSchoolProjectInfo.refreshes);
