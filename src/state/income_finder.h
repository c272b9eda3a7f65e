#pragma once
#include <cstdint>

namespace GlobelValue {

// A flag for each kind of income. It is 1 once the numbers of this income have arrived from the server. The last flag
// is for the second elite map.
inline int32_t s_findInfoState[13] = {};
inline bool s_findInfoShowState[12] = {};

bool getInComeFindState(int32_t entry);
void setInComeFindState(int32_t entry);
bool getInComeFindNeedShow();

}  // namespace GlobelValue
