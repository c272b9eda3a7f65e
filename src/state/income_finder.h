#pragma once
#include <cstdint>

namespace GlobelValue {

inline int32_t s_findInfoState[13] = {};  // 1 after the server has sent the numbers for this entry
inline bool s_findInfoShowState[12] = {};

bool getInComeFindState(int32_t entry);
void setInComeFindState(int32_t entry);
bool getInComeFindNeedShow();

}  // namespace GlobelValue
