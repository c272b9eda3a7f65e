#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace CCDataTools {
// Returns all texts whose keys begin with `prefix`, in the order in which these keys were added.
std::vector<std::string> getGameStrings(std::string_view prefix);
}  // namespace CCDataTools
