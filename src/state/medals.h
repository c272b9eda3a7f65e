#pragma once
#include <cstdint>
#include <vector>

namespace GlobelValue {

inline std::vector<uint32_t> newMedals;  // that the player has not been told of
inline int32_t forceBeforeMedals = 0;    // the player's total before the last change of his medals

}  // namespace GlobelValue
