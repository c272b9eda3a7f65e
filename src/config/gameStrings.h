#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace CCDataTools {
// The texts whose keys begin so, in the order of the table.
std::vector<std::string> getGameStrings(std::string_view prefix);
}  // namespace CCDataTools
