// How rewards and costs are shown, by their type and value.
#pragma once
#include <string>
#include <vector>

namespace CCDataTools {
// Path of the picture, name, count and, of famous persons, their effect.
std::vector<std::string> getRewardIconPathAndNameAndCount2(int type, int value);
}  // namespace CCDataTools
