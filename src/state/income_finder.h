#pragma once
#include <cstdint>

namespace GlobelValue {

// A flag for each activity that `CCFindSysDialog` can offer, like the harvest. It is 1 once the server has sent how
// much of the activity's daily limit is used. The last flag is for the second elite map.
inline int32_t s_findInfoState[13] = {};
// True for each activity whose daily limit is used up, so that `CCFindSysDialog` offers more of it.
inline bool s_findInfoShowState[12] = {};

bool getInComeFindState(int32_t entry);
void setInComeFindState(int32_t entry);
bool getInComeFindNeedShow();

}  // namespace GlobelValue
