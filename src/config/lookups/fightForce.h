// How strong the player's generals are.
#pragma once
#include <array>
#include <cstdint>

namespace CCDataTools {
// What the generals that he is linked with give one, by attribute.
std::array<int32_t, 7> getGeneralLinkAddPower(uint32_t generalId);
// Reckons everything anew and answers the sum.
int32_t resetFormationPower();
}  // namespace CCDataTools
