#pragma once
#include <cstdint>
#include <vector>

namespace GlobelValue {

inline std::vector<uint32_t> newMedals;  // medals that the overlay hasn't shown to the player yet

}  // namespace GlobelValue
