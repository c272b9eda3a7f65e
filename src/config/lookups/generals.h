// Where the generals are, and what they wear.
#pragma once
#include <cstdint>

namespace CCDataTools {
double getGeneralEquipAddition(int effectType);   // of the three war items that the player wears
bool isGeneralIdOnFormation(uint32_t generalId);  // the one in use
int getEquipmenNumByGeneralId(int generalId);
}  // namespace CCDataTools
