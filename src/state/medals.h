#pragma once
#include <cstdint>
#include <vector>

namespace GlobelValue {

inline std::vector<uint32_t> newMedals;  // that the player has not been told of

}  // namespace GlobelValue
