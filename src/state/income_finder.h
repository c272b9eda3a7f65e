#pragma once
#include <cstdint>

namespace GlobelValue {

// An entry is 1 once the server has sent its numbers. The last entry is for the second elite map.
inline int32_t s_findInfoState[13] = {};
inline bool s_findInfoShowState[12] = {};

bool getInComeFindState(int32_t entry);
void setInComeFindState(int32_t entry);
bool getInComeFindNeedShow();

}  // namespace GlobelValue
